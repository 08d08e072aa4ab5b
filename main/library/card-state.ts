/**
 * A column of `playlists`: 1 when a song's wording changed after the deck was dealt, after its last PDF and after the host
 * last dismissed the warning. Stamps are compared as text; one that is missing raises nothing.
 */
export const SONGS_EDITED_SINCE_CARDS_SQL = `EXISTS (
  SELECT 1 FROM playlist_videos JOIN videos ON videos.id = playlist_videos.videoId
  WHERE playlist_videos.playlistId = playlists.id AND videos.updatedAt > max(
    playlists.cardsGeneratedAt,
    coalesce(playlists.pdfExportedAt, playlists.cardsGeneratedAt),
    coalesce(playlists.staleWarningDismissedAt, playlists.cardsGeneratedAt)
  )
) AS songsEditedSinceCards`;
