/** As many characters as fit into a file name whatever their script. */
const MOST_CHARACTERS = 60;

/** A name that is one file name on every system: a slash in it would otherwise point into a folder. */
export const plainFileName = (name: string): string =>
  [...name.replace(/[\s\\/:*?"<>|\p{Cc}]+/gu, ' ').replace(/^[ .]+/, '')]
    .slice(0, MOST_CHARACTERS)
    .join('')
    .replace(/[ .]+$/, '');
