import {
  choice,
  colour,
  flag,
  fontFamily,
  isRecord,
  number,
  opacity,
  picture,
  readHalf,
  standardHalf,
  type ValuesOf,
} from './fields.ts';
import { deepFreeze } from './freeze.ts';
import { FIT_MODES, IMAGE_FITS } from './print-half.ts';
import { PHONE_RANGES } from './ranges.ts';

/** The phone card: every value with its range, the phone page's own look, and what the host calls it. Sizes are pixels. */
const DIGITAL_FIELDS = {
  logo: { image: picture('phoneLogo', 'phone logo') },
  page: {
    bg: colour('#f4f4f4', 'phone background colour'),
    bgOpacity: opacity(1, 'phone background opacity'),
    image: picture('pageBg', 'phone background image'),
    imageOpacity: opacity(1, 'phone image opacity'),
    imageFit: choice(IMAGE_FITS, 'cover', 'phone image fit'),
  },
  card: {
    bg: colour('#ffffff', 'phone card panel colour'),
    bgOpacity: opacity(1, 'phone card panel opacity'),
    image: picture('panelBg', 'phone card panel image'),
    imageOpacity: opacity(1, 'phone card panel image opacity'),
    imageFit: choice(IMAGE_FITS, 'cover', 'phone card panel image fit'),
  },
  button: { bg: colour('#28a745', 'button colour'), fg: colour('#ffffff', 'button text colour') },
  cell: {
    fg: colour('#333333', 'phone square text colour'),
    bg: colour('#ffffff', 'phone square colour'),
    bgOpacity: opacity(1, 'phone square opacity'),
  },
  marked: {
    bg: colour('#008000', 'marked square colour'),
    bgOpacity: opacity(1, 'marked square opacity'),
    fg: colour('#ffffff', 'marked square text colour'),
    border: flag(false, 'marked square border'),
    borderColor: colour('#008000', 'marked square border colour'),
    radius: number(PHONE_RANGES.markRadius, 0, 'marked square rounding'),
  },
  title: {
    family: fontFamily('phone title font'),
    color: colour('#333333', 'phone title colour'),
    size: number([0, PHONE_RANGES.title[1]], 0, 'phone title size'),
    bold: flag(false, 'phone title bold'),
    upper: flag(false, 'phone title capitals'),
  },
  fit: { mode: choice(FIT_MODES, 'shrink', 'phone text fit') },
  header: {
    family: fontFamily('phone card heading font'),
    color: colour('#333333', 'phone card heading colour'),
    size: number(PHONE_RANGES.header, 16, 'phone card heading size'),
    bold: flag(true, 'phone card heading bold'),
  },
  grid: {
    color: colour('#000000', 'phone grid colour'),
    width: number(PHONE_RANGES.gridLine, 1, 'phone grid line width'),
  },
  free: { bg: colour('#d4af37', 'phone free space colour'), fg: colour('#333333', 'phone free space text colour') },
  win: {
    bg: colour('#ffd700', 'winning square colour'),
    bgOpacity: opacity(1, 'winning square opacity'),
    fg: colour('#000000', 'winning square text colour'),
  },
  next: { color: colour('#ffd700', 'one to go frame colour') },
  doubles: {
    bg: colour('#ffffcc', 'Show Doubles colour'),
    bgOpacity: opacity(1, 'Show Doubles opacity'),
    fg: colour('#000000', 'Show Doubles text colour'),
  },
};

export type DigitalHalf = ValuesOf<typeof DIGITAL_FIELDS>;

/** The phone page's own look. It fills the gaps of a phone half that a host has started. */
export const DEFAULT_DIGITAL = deepFreeze(standardHalf(DIGITAL_FIELDS));

/** Rebuilds a phone half from outside; null when there is none. Refused values are named in `problems`. */
export const normaliseDigital = (input: unknown, problems: string[] = []): DigitalHalf | null => {
  if (!isRecord(input)) return null;
  const digital = readHalf(DIGITAL_FIELDS, input, problems);
  // A smaller title is drawn at the phone page's own size, which 0 stands for.
  if (digital.title.size < PHONE_RANGES.title[0]) digital.title.size = 0;
  return digital;
};
