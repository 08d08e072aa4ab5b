/**
 * The name, numbered when a playlist has it already in whatever case. An existing one is never reused: importing a
 * playlist replaces those of its name.
 */
export const uniquePlaylistName = (name: string, existing: Iterable<string>): string => {
  const taken = new Set(Array.from(existing, (other) => other.toLowerCase()));
  let unique = name;
  for (let number = 2; taken.has(unique.toLowerCase()); number += 1) unique = `${name} (${number})`;
  return unique;
};
