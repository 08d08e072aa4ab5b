/** A name that is one file name on every system: a slash in it would otherwise point into a folder. */
export const plainFileName = (name: string): string =>
  name
    .replace(/[\\/:*?"<>|\p{Cc}]+/gu, ' ')
    .replace(/^[\s.]+|[\s.]+$/g, '')
    .slice(0, 120);
