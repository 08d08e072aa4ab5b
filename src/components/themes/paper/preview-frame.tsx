import clsx from 'clsx';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { scriptNonce } from '../../../ui/content-rules.ts';
import type { CardPageReport } from './fit-report.tsx';
import type { PreviewPage } from './preview-parts.ts';

/** An A4 sheet in CSS pixels. */
const PAPER = { width: 793.7, height: 1122.5 };
const MARGIN = 24;

/** How much smaller the sheet is shown than it prints. */
const useScale = () => {
  const box = useRef<HTMLDivElement>(null);
  const [scale, setScale] = useState(0.5);
  useLayoutEffect(() => {
    const { current } = box;
    if (!current) return;
    const measure = () => {
      const fit = (side: number, paper: number) => (side - MARGIN) / paper;
      const { clientWidth, clientHeight } = current;
      setScale(Math.max(0.1, Math.min(fit(clientWidth, PAPER.width), fit(clientHeight, PAPER.height))));
    };
    measure();
    const resized = new ResizeObserver(measure);
    resized.observe(current);
    return () => resized.disconnect();
  }, []);
  return { box, scale };
};

/** The card page's own promise that it has fitted its text. */
declare const __cardsReady: Promise<unknown> | undefined;

/**
 * Runs in the frame, so it may use nothing from outside itself. Writes the card page there, its fonts and pictures under
 * addresses of the frame's own: as text in the page, their megabytes would take longer to read than all else together.
 * Tells the console once the page is not only laid out but seen: that takes up to two frames more than drawing it.
 */
const writePage = async ({ data: { html, parts } }: MessageEvent<PreviewPage>) => {
  let page = html;
  for (const [address, part] of parts) page = page.replaceAll(address, URL.createObjectURL(part));
  document.open();
  document.write(page);
  document.close();
  await __cardsReady;
  for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  parent.postMessage({ type: 'card-preview-painted' }, '*');
};

const EMPTY_SHEET = `<script nonce="${scriptNonce}">addEventListener('message', ${writePage}, { once: true })</script>`;

interface Sheet {
  readonly number: number;
  readonly page: PreviewPage;
}

/**
 * Shows the card page itself, in a frame that may do nothing but run the page's own script. The next sheet is painted under
 * the one before, which only then goes, so that nothing flashes between them.
 */
export const PreviewFrame = ({
  page,
  message,
  onReport,
}: {
  page: PreviewPage | null;
  /** Stands in the sheet's place while there is none. */
  message: string;
  onReport: (report: CardPageReport) => void;
}) => {
  const { box, scale } = useScale();
  const [sheets, setSheets] = useState<readonly Sheet[]>([]);
  const frames = useRef(new Map<number, HTMLIFrameElement>());
  const report = useRef(onReport);
  report.current = onReport;
  const lastMade = useRef(0);
  const lastReported = useRef(0);

  useEffect(() => {
    const next = page && { number: ++lastMade.current, page };
    setSheets((now) => (next ? [...now.slice(0, 1), next] : []));
  }, [page]);

  useEffect(() => {
    const hear = ({ source, data }: MessageEvent) => {
      const sender = [...frames.current].find(([, frame]) => frame.contentWindow === source);
      if (!sender) return;
      const [number] = sender;
      if (data?.type === 'card-preview-painted') setSheets((now) => now.filter((sheet) => sheet.number >= number));
      // One that is slow to fit may still report after the next has.
      if (data?.type !== 'card-preview-report' || !data.report || number < lastReported.current) return;
      lastReported.current = number;
      report.current(data.report);
    };
    addEventListener('message', hear);
    return () => removeEventListener('message', hear);
  }, []);

  const [width, height] = [Math.floor(PAPER.width * scale), Math.floor(PAPER.height * scale)];
  return (
    <div ref={box} className="relative min-h-0 flex-1 overflow-hidden rounded-card border border-line bg-well">
      {sheets.length === 0 && (
        <p className="absolute inset-0 flex items-center justify-center p-6 text-center text-muted">{message}</p>
      )}
      <div
        className={clsx('absolute inset-0 isolate m-auto overflow-hidden', sheets.length > 0 && 'bg-white')}
        style={{ width, height }}
      >
        {sheets.map((sheet, place) => (
          <iframe
            key={sheet.number}
            ref={(frame) => {
              if (frame) frames.current.set(sheet.number, frame);
              return () => void frames.current.delete(sheet.number);
            }}
            title="Card preview"
            aria-hidden={place > 0}
            tabIndex={-1}
            sandbox="allow-scripts"
            srcDoc={EMPTY_SHEET}
            onLoad={({ currentTarget }) => currentTarget.contentWindow?.postMessage(sheet.page, '*')}
            className="absolute top-0 left-0 origin-top-left border-0"
            style={{ width: PAPER.width, height: PAPER.height, scale: String(scale), zIndex: -place }}
          />
        ))}
      </div>
    </div>
  );
};
