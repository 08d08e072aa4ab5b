import { counted } from '../../../lib/common/counted.ts';
import type { OwnPack, PackPlaylist } from '../../../lib/common/packs/pack.ts';

const playlists = (count: number) => counted(count, 'playlist');

/** What the screen says of a catalogue and of the account's pack; null is a pack that could not be read. */
export const packState = (catalogue: readonly PackPlaylist[], pack: OwnPack | null) => {
  const slugs = new Set(pack?.owned.map(({ slug }) => slug));
  const owned = catalogue.filter(({ slug }) => slugs.has(slug));
  const remaining = catalogue.filter(({ slug }) => !slugs.has(slug));
  const picksLeft = pack?.picksRemaining ?? 0;
  return {
    title: pack?.planCode === 'music_bingo_ostrel_plus' ? 'Ostrel Pack Plus' : 'Ostrel Pack',
    countLine:
      picksLeft > 0
        ? `Choose ${playlists(picksLeft)} to complete your pack.`
        : `${playlists(owned.length)} ready to download.`,
    pickLine: owned.length
      ? `Pick ${picksLeft} of your ${remaining.length} remaining playlists`
      : `Hand-pick your ${picksLeft} playlists from all ${remaining.length}`,
    owned,
    remaining,
    picksLeft,
  };
};

/** The choice after a press on a playlist: at most as many as there are picks left, in the order they were picked. */
export const pick = (chosen: readonly string[], slug: string, picksLeft: number): readonly string[] => {
  if (chosen.includes(slug)) return chosen.filter((other) => other !== slug);
  return chosen.length < picksLeft ? [...chosen, slug] : chosen;
};

export const confirmText = (count: number): string =>
  `These ${playlists(count)} will be added to your pack permanently. You won't be able to swap them afterwards.`;
