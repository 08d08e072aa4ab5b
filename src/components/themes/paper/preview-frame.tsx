import clsx from 'clsx';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { CardPageReport } from './fit-report.tsx';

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

interface Sheet {
  readonly number: number;
  readonly html: string;
}

/**
 * Shows the card page itself, in a frame that may do nothing but run the page's own script. The sheet before stays until the
 * next one has fitted its text, so that nothing flashes between them.
 */
export const PreviewFrame = ({
  html,
  message,
  onReport,
}: {
  html: string | null;
  /** Stands in the sheet's place while there is none. */
  message: string;
  onReport: (report: CardPageReport) => void;
}) => {
  const { box, scale } = useScale();
  const [sheets, setSheets] = useState<readonly Sheet[]>([]);
  const frames = useRef(new Map<number, HTMLIFrameElement>());
  const report = useRef(onReport);
  report.current = onReport;

  useEffect(() => {
    setSheets((now) => {
      if (html === null) return [];
      const shown = now.slice(0, 1);
      return [...shown, { number: (now.at(-1)?.number ?? 0) + 1, html }];
    });
  }, [html]);

  useEffect(() => {
    const hear = ({ source, data }: MessageEvent) => {
      const sender = [...frames.current].find(([, frame]) => frame.contentWindow === source);
      if (!sender || data?.type !== 'card-preview-report' || !data.report) return;
      const [number] = sender;
      setSheets((now) => now.filter((sheet) => sheet.number >= number));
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
        className={clsx('absolute inset-0 m-auto overflow-hidden', sheets.length > 0 && 'bg-white')}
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
            srcDoc={sheet.html}
            className={clsx('absolute top-0 left-0 origin-top-left border-0', place > 0 && 'opacity-0')}
            style={{ width: PAPER.width, height: PAPER.height, scale: String(scale) }}
          />
        ))}
      </div>
    </div>
  );
};
