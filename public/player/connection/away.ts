/** What the page knows of its own comings and goings since it last connected. */
export const away = {
  /** Has been out of sight since the last good connection; ends as well when a return takes too long. */
  hiddenSinceConnect: false,
  /** Has been out of sight since the last connection, whatever the banner makes of it. */
  awaySinceConnect: false,
};
