/** A picture of the host's; null when there is none to show. */
const pictureUrl = async (path: string | null): Promise<string | null> =>
  path ? coreAPI.system.getFileURL(path).catch(() => null) : null;

/** What lies over the video, in the room and on the console: the logo while no song plays, a picture over a song without one. */
export const screenCover = (onChange: () => void) => {
  let imageUrl: string | null = null;

  const cover = async (picture: string | null, signal: AbortSignal) => {
    imageUrl = null;
    const url = await pictureUrl(picture);
    if (signal.aborted || !url) return;
    imageUrl = url;
    onChange();
  };

  return {
    /** Of the console's own picture. */
    imageUrl: () => imageUrl,
    showLogo: async (signal: AbortSignal) => {
      const logo = await coreAPI.settings.getGeneral().then(
        ({ logo_image_file }) => logo_image_file,
        () => null,
      );
      if (signal.aborted) return;
      if (logo) coreAPI.game.sendToWindow('show-logo', logo);
      await cover(logo, signal);
    },
    /** Without a picture the video itself is seen. */
    showSong: (picture: string | null, signal: AbortSignal) => {
      if (picture) coreAPI.game.sendToWindow('show-music-image', { path: picture });
      else coreAPI.game.sendToWindow('hide-logo');
      return cover(picture, signal);
    },
  };
};
