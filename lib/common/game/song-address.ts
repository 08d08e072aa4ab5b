/** A player that loads this address stands at once where the song starts, and has its first picture ready. */
export const startingAt = (address: string, seconds: number | null | undefined): string =>
  seconds ? `${address}#t=${seconds}` : address;

/** The file alone, wherever in it the song starts. A "#" in a file's name is spelled out and stays. */
export const fileOf = (address: string): string => address.replace(/#.*/, '');
