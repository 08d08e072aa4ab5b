export type Range = readonly [least: number, most: number];

/** What the sizes of a printed card can be, in points. */
export const PRINT_RANGES = {
  smallestText: [5, 14],
  largestText: [8, 72],
  header: [8, 36],
  headerText: [6, 20],
  cardNumber: [10, 36],
  song: [6, 30],
  gridLine: [0, 4],
} as const satisfies Readonly<Record<string, Range>>;

/** What the sizes of a phone's card can be, in pixels; a mark's rounding is per cent of its square. */
export const PHONE_RANGES = {
  title: [8, 40],
  header: [10, 28],
  gridLine: [0, 4],
  markRadius: [0, 50],
} as const satisfies Readonly<Record<string, Range>>;
