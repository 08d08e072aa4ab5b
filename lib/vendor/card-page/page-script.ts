/** What the page tells the printer once it is laid out. */
export interface CardPageReport {
  /** Sheets of cards. */
  pages: number;
  /** The pictures that did not decode. */
  failedImages: string[];
  /** Song squares whose text is smaller or larger than its set size, every card counted. */
  shrunk: number;
  grown: number;
  /** Song squares whose text is too long even at its smallest, and their songs, each once. */
  overflowing: number;
  overflowed: string[];
  /** Fonts of the theme that this computer lacks. */
  missingFonts: string[];
  freeOverflow: boolean;
  headerOverflow: boolean;
}

interface Fit {
  mode: 'shrink' | 'max';
  minPt: number;
  maxPt: number;
  lineHeight: number;
  /** Kept free above and below text that fills its square, and above and below all other text. */
  pad: number;
  clear: number;
}

/** The little of a page's elements that the script uses; the core knows no page of its own. */
interface PageElement {
  readonly children: Iterable<PageElement>;
  readonly style: { width: string; height: string; top: string; fontSize: string };
  readonly classList: { toggle(name: string, on: boolean): void; contains(name: string): boolean };
  readonly lang: string;
  readonly textContent: string;
  readonly scrollWidth: number;
  readonly clientWidth: number;
  readonly scrollHeight: number;
  readonly clientHeight: number;
  getBoundingClientRect(): { top: number; bottom: number; width: number; height: number };
}

interface PageImage extends PageElement {
  src: string;
  /** "sync" has a picture painted together with all else, not a moment later. */
  decoding: 'sync';
  readonly dataset: { img: string };
  decode(): Promise<void>;
}

declare const document: {
  querySelector(selector: string): PageElement | null;
  querySelectorAll<Found = PageElement>(selector: string): Iterable<Found> & { length: number };
  readonly fonts: Iterable<{ load(): Promise<unknown> }> & { ready: Promise<unknown> };
  createRange(): { selectNodeContents(node: PageElement): void; getBoundingClientRect(): { width: number } };
  createElement(name: 'canvas'): {
    getContext(kind: '2d'): { font: string; measureText(text: string): { width: number } };
  };
};
declare const parent: { postMessage(message: unknown, origin: string): void };

/**
 * Runs in the card page, so it may use nothing from outside itself: its text goes into the page. Puts in the pictures, waits
 * for the fonts, fits every text into its box and answers the report. The page prints exactly as this leaves it.
 */
export const layOutPage = async (
  images: Record<string, string>,
  fit: Fit,
  families: string[],
  preview: boolean,
): Promise<CardPageReport> => {
  const EPS = 0.5;
  const PX_PER_PT = 96 / 72;
  /** Whole words are given up when they would make the text smaller than this share of its size with words broken. */
  const WORD_SAFE_MIN = 0.65;
  const HEAD_FLOOR = 0.4;
  const NUMBER_ROOM = 4;
  const SEPARATOR = '\u0001';

  const report: CardPageReport = {
    pages: document.querySelectorAll('.page').length,
    failedImages: [],
    shrunk: 0,
    grown: 0,
    overflowing: 0,
    overflowed: [],
    missingFonts: [],
    freeOverflow: false,
    headerOverflow: false,
  };

  const points = (length: string) => Number.parseFloat(length);
  const keyOf = (box: PageElement, lines: PageElement[], starts: number[]) =>
    [box.style.width, box.style.height, ...starts, box.lang, ...lines.map((line) => line.textContent)].join(SEPARATOR);

  const showPictures = async () => {
    const failed = new Set<string>();
    const show = async (picture: PageImage) => {
      picture.decoding = 'sync';
      picture.src = images[picture.dataset.img] ?? '';
      await picture.decode().catch(() => failed.add(picture.dataset.img));
    };
    await Promise.all(Array.from(document.querySelectorAll<PageImage>('[data-img]'), show));
    report.failedImages = [...failed];
  };

  const loadFonts = async () => {
    await Promise.allSettled(Array.from(document.fonts, (face) => face.load()));
    await document.fonts.ready;
  };

  /** A preview can start before its frame has a size. Timers, since a hidden page paints no frames to wait for. */
  const layoutStands = async () => {
    const probe = document.querySelector('.cell,.num');
    for (let tries = 0; probe && tries < 150 && probe.getBoundingClientRect().height === 0; tries += 1) {
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
  };

  /** A font that is there measures differently from at least one of the generic faces it falls back to. */
  const isMissing = (family: string) => {
    const canvas = document.createElement('canvas').getContext('2d');
    const widthIn = (fonts: string) => {
      canvas.font = `72px ${fonts}`;
      return canvas.measureText('mmmmmmmmmmlli1WQ@0').width;
    };
    return ['monospace', 'serif', 'sans-serif'].every(
      (generic) => widthIn(`"${family}",${generic}`) === widthIn(generic),
    );
  };

  /** The largest scale from `lo` to `hi` that fits, or none. */
  const largest = (fits: (scale: number) => boolean, lo: number, hi: number, halvings: number) => {
    if (fits(hi)) return hi;
    if (!fits(lo)) return undefined;
    let good = lo;
    let bad = hi;
    for (let i = 0; i < halvings; i += 1) {
      const middle = (good + bad) / 2;
      if (fits(middle)) good = middle;
      else bad = middle;
    }
    return good;
  };

  interface SquareFit {
    scale: number;
    wordSafe: boolean;
    overflows: boolean;
  }
  const squares = new Map<string, SquareFit>();

  const setSquare = (box: PageElement, lines: PageElement[], starts: number[], scale: number, wordSafe: boolean) => {
    lines.forEach((line, i) => {
      const start = starts[i] ?? 0;
      line.style.fontSize = `${Math.max(Math.min(start, fit.minPt), start * scale)}pt`;
    });
    box.classList.toggle('ws', wordSafe);
  };

  const measureSquare = (box: PageElement, lines: PageElement[], starts: number[]): SquareFit => {
    const biggest = Math.max(...starts);
    const height = points(box.style.height);
    const lo = Math.min(1, fit.minPt / biggest);
    const filled = Math.min(fit.maxPt, (height - 2 * fit.pad) / fit.lineHeight) / biggest;
    const hi = fit.mode === 'max' ? Math.max(lo, filled) : 1;

    const fits = (scale: number, wordSafe: boolean, narrowed = true) => {
      setSquare(box, lines, starts, scale, wordSafe);
      // Only text that can't be smaller may come closer to the lines.
      const margin = fit.mode === 'max' ? fit.pad : narrowed ? fit.clear : 0;
      const room = (height - 2 * margin) * PX_PER_PT + EPS;
      box.classList.toggle('measure', narrowed);
      box.classList.toggle('whole', true);
      const top = lines[0]?.getBoundingClientRect().top ?? 0;
      const bottom = lines.at(-1)?.getBoundingClientRect().bottom ?? 0;
      const stays =
        bottom - top <= room && !(wordSafe && lines.some((line) => line.scrollWidth > line.clientWidth + EPS));
      box.classList.toggle('measure', false);
      box.classList.toggle('whole', false);
      return stays;
    };
    const search = (wordSafe: boolean) => {
      const scale = largest((tried) => fits(tried, wordSafe), lo, hi, 10);
      if (scale === undefined || scale === hi) return scale;
      // Whole quarter points, so that squares that differ by a hair end at the same size.
      const snapped = Math.floor(scale * biggest * 4) / 4 / biggest;
      return snapped >= lo && fits(snapped, wordSafe) ? snapped : scale;
    };

    const whole = search(true);
    if (whole === hi) return { scale: whole, wordSafe: true, overflows: false };
    const broken = search(false);
    if (whole !== undefined && (broken === undefined || whole >= WORD_SAFE_MIN * broken)) {
      return { scale: whole, wordSafe: true, overflows: false };
    }
    if (broken !== undefined) return { scale: broken, wordSafe: false, overflows: false };
    return { scale: lo, wordSafe: false, overflows: !fits(lo, false, false) };
  };

  const fitSquare = (box: PageElement) => {
    const lines = [...box.children];
    if (!lines.length) return;
    const starts = lines.map((line) => points(line.style.fontSize));
    const key = keyOf(box, lines, starts);
    const known = squares.get(key);
    const found = known ?? measureSquare(box, lines, starts);
    squares.set(key, found);
    const { scale, wordSafe, overflows } = found;
    // The page comes as most squares end, at their set size with whole words: thousands need no new layout.
    if (!known || scale !== 1 || !wordSafe) setSquare(box, lines, starts, scale, wordSafe);
    if (box.classList.contains('freetxt')) {
      report.freeOverflow ||= overflows;
      return;
    }
    if (scale < 1 - 1e-6) report.shrunk += 1;
    if (scale > 1 + 1e-6) report.grown += 1;
    if (!overflows) return;
    report.overflowing += 1;
    const song = lines.map((line) => line.textContent.trim()).filter(Boolean);
    if (!report.overflowed.includes(song.join(' – '))) report.overflowed.push(song.join(' – '));
  };

  const heads = new Map<string, { shares: number[]; overflows: boolean }>();

  const measureHead = (box: PageElement, lines: PageElement[], starts: number[]) => {
    const fits = (shares: number[]) => {
      setHead(lines, starts, shares);
      box.classList.toggle('measure', true);
      const stays = box.scrollHeight <= box.clientHeight + EPS;
      box.classList.toggle('measure', false);
      return stays;
    };
    // The name gives way first, as the larger line; the header text only once the name is at its smallest.
    const forms = [(share: number) => [share, 1], (share: number) => [HEAD_FLOOR, share]].slice(0, lines.length);
    for (const form of forms) {
      const share = largest((tried) => fits(form(tried)), HEAD_FLOOR, 1, 8);
      if (share !== undefined) return { shares: form(share), overflows: false };
    }
    return { shares: lines.map(() => HEAD_FLOOR), overflows: true };
  };

  const setHead = (lines: PageElement[], starts: number[], shares: number[]) => {
    lines.forEach((line, i) => {
      line.style.fontSize = `${(starts[i] ?? 0) * (shares[i] ?? 1)}pt`;
    });
  };

  const fitHead = (box: PageElement) => {
    const lines = [...box.children];
    const starts = lines.map((line) => points(line.style.fontSize));
    const key = keyOf(box, lines, starts);
    const known = heads.get(key);
    const found = known ?? measureHead(box, lines, starts);
    heads.set(key, found);
    if (!known || found.shares.some((share) => share !== 1)) setHead(lines, starts, found.shares);
    report.headerOverflow ||= found.overflows;
  };

  /** Text grows in proportion to its size, so one measurement of each number tells how far it must come down. */
  const fitNumbers = () => {
    const range = document.createRange();
    const measured = Array.from(document.querySelectorAll('.num'), (box) => {
      range.selectNodeContents(box);
      return { box, width: range.getBoundingClientRect().width / PX_PER_PT };
    });
    for (const { box, width } of measured) {
      const start = points(box.style.fontSize);
      const room = points(box.style.width) - 2 * NUMBER_ROOM;
      let size = start;
      while (size > 8 && (width * size) / start > room) size -= 1;
      if (size === start) continue;
      box.style.fontSize = `${size}pt`;
      box.style.top = `${points(box.style.top) + (start - size) / 2}pt`;
    }
  };

  await showPictures();
  await loadFonts();
  await layoutStands();
  report.missingFonts = families.filter(isMissing);
  for (const box of document.querySelectorAll('.cell,.freetxt')) fitSquare(box);
  for (const box of document.querySelectorAll('.head')) fitHead(box);
  fitNumbers();
  if (preview) parent.postMessage({ type: 'card-preview-report', report }, '*');
  return report;
};
