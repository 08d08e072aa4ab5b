/** What a value reads as in text, for the kinds a theme file can hold; an object is never asked for its own wording. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';

/** "#rrggbb" in lower case from three or six hex digits, with or without "#"; null for anything else. */
export const parseColor = (value: unknown): string | null => {
  const digits = textOf(value).trim().replace(/^#/, '').toLowerCase();
  if (/^[0-9a-f]{6}$/.test(digits)) return `#${digits}`;
  return /^[0-9a-f]{3}$/.test(digits) ? `#${digits.replace(/./g, '$&$&')}` : null;
};

export const cssColor = (value: unknown, fallback = '#000000'): string => parseColor(value) ?? fallback;

type Channels = [red: number, green: number, blue: number];

export const channelsOf = (color: unknown): Channels => {
  const number = Number.parseInt(cssColor(color).slice(1), 16);
  return [number >> 16, (number >> 8) & 255, number & 255];
};

export const colorOf = (channels: readonly number[]): string =>
  `#${channels.map((channel) => clamp(Math.round(channel), 0, 255).toString(16).padStart(2, '0')).join('')}`;

export const clamp = (value: number, least: number, most: number): number => Math.min(Math.max(value, least), most);

/** A colour at an opacity as style sheets take it. */
export const rgba = (color: unknown, opacity: unknown = 1): string => {
  const given = typeof opacity === 'number' && Number.isFinite(opacity) ? opacity : 1;
  return `rgba(${[...channelsOf(color), Number(clamp(given, 0, 1).toFixed(3))].join(', ')})`;
};

/** The solid colour seen when `color` lies at `opacity` over `under`. */
export const over = (color: string, opacity: number, under: string): string => {
  const below = channelsOf(under);
  return colorOf(channelsOf(color).map((channel, i) => (below[i] ?? 0) + (channel - (below[i] ?? 0)) * opacity));
};

const luminance = (color: string): number => {
  const [red, green, blue] = channelsOf(color).map((channel) => {
    const share = channel / 255;
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  }) as Channels;
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
};

/** The contrast of two colours as WCAG 2 counts it, from 1 (the same) to 21 (black on white). */
export const contrastRatio = (a: string, b: string): number => {
  const [dark = 0, light = 0] = [luminance(a), luminance(b)].sort((x, y) => x - y);
  return (light + 0.05) / (dark + 0.05);
};

/** The text colour that reads on `color`. */
export const readable = (color: string): string => (luminance(color) > 0.4 ? '#222222' : '#ffffff');

/** The colour that a text on `under` was meant to have, or where that does not read, one that does. */
export const readableOn = (under: string, wanted: string | null, leastContrast = 3): string =>
  wanted && contrastRatio(wanted, under) >= leastContrast ? wanted : readable(under);
