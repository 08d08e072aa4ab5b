export interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

const GAP = 8;
/** The buttons in the console's head. */
const HEAD = 130;
/** The console's right column, as wide as it is on a screen of this width. Its questions leave it free: see `--beside`. */
const columnOf = ({ x, width }: Rectangle) => {
  const column = Math.round(Math.min(Math.max(0.345 * width - 120, 256), 560));
  return { x: x + width - column - GAP, width: column };
};

const callsHeight = ({ height }: Rectangle) => Math.round(Math.min(440, 0.48 * height));

/** One above the other: neither a call nor a request waits unseen behind the other window. */
const PLACES = {
  requests: (area: Rectangle): Rectangle => {
    const height = Math.min(480, area.height - HEAD - callsHeight(area) - 2 * GAP);
    return { ...columnOf(area), y: area.y + area.height - callsHeight(area) - 2 * GAP - height, height };
  },
  'bingo-calls': (area: Rectangle): Rectangle => {
    const height = callsHeight(area);
    return { ...columnOf(area), y: area.y + area.height - GAP - height, height };
  },
};

export type SidePage = keyof typeof PLACES;

/**
 * Where a window of the phone game stands on the screen that the console fills. It is above the console all night long, so it
 * keeps to the right edge, over the list of played songs, and covers neither a question nor a control of the player.
 */
export const sidePlace = (page: SidePage, area: Rectangle): Rectangle => PLACES[page](area);

export const overlap = (a: Rectangle, b: Rectangle): boolean =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
