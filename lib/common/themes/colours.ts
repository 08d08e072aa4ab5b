/** Colours as "#rrggbb" in lower case. */
const channelsOf = (colour: string) => [1, 3, 5].map((from) => Number.parseInt(colour.slice(from, from + 2), 16));

/** The one solid colour that `top` at that opacity gives over `under`. */
export const over = (top: string, opacity: number, under: string): string => {
  const below = channelsOf(under);
  const mixed = channelsOf(top).map((channel, index) =>
    Math.round(channel * opacity + (below[index] ?? 0) * (1 - opacity)),
  );
  return `#${mixed.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
};

export const rgba = (colour: string, opacity: number): string => `rgba(${channelsOf(colour).join(', ')}, ${opacity})`;

const luminance = (colour: string): number => {
  const [red = 0, green = 0, blue = 0] = channelsOf(colour).map((channel) => {
    const share = channel / 255;
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
};

/** The text colour that reads on `colour`. */
export const readable = (colour: string): string => (luminance(colour) > 0.4 ? '#222222' : '#ffffff');

/** From 1 for the same colour to 21 for black on white. */
export const contrast = (one: string, other: string): number => {
  const [dark = 0, light = 0] = [luminance(one), luminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
};

/** The colour that a text on `under` was meant to have, or where that does not read, one that does. */
export const readableOn = (under: string, wanted: string | null, leastContrast = 3): string =>
  wanted && contrast(wanted, under) >= leastContrast ? wanted : readable(under);
