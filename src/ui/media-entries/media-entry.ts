/** A file of the host's under a name of its own. One without an id is still to be added. */
export interface MediaEntry {
  id?: string;
  name: string;
  /** The full path. */
  file: string;
}

/** The file's name without its folders and its extension. */
const nameOfFile = (path: string) => path.replace(/^.*[/\\]/s, '').replace(/\.[^.]+$/, '');

/** The entry with another file; a name that nobody typed comes from the file. */
export const withFile = <Entry extends MediaEntry>(entry: Entry, file: string): Entry => ({
  ...entry,
  file,
  name: entry.name || nameOfFile(file),
});
