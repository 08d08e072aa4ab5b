import clsx from 'clsx';
import { useEffect, useMemo, useState } from 'react';
import { type PatternMask, patternLines } from '../../../../lib/common/game/patterns.ts';

const STEP_MS = 900;

/** How a pattern wins: one after another, every set of squares that it takes. */
export const AnimatedPattern = ({
  patternType,
  gridSize = 4,
  mask = null,
  cellPx = 22,
  boxPx,
  still = false,
}: {
  patternType: string;
  /** A pattern of the host's own has the size of its mask. */
  gridSize?: number;
  mask?: PatternMask | null;
  cellPx?: number;
  /** The whole picture's width and height, in place of a square's. */
  boxPx?: number;
  /** An icon: only the first of them, its squares closer together. */
  still?: boolean;
}) => {
  const size = patternType === 'custom' ? (mask?.length ?? 4) : gridSize;
  const frames = useMemo(() => patternLines(patternType, size, mask), [patternType, size, mask]);
  const [step, setStep] = useState(0);
  const lit = new Set(frames[step % frames.length]?.map(([row, column]) => row * size + column));

  useEffect(() => {
    setStep(0);
    if (still || frames.length < 2) return;
    const timer = setInterval(() => setStep((step) => step + 1), STEP_MS);
    return () => clearInterval(timer);
  }, [frames, still]);

  return (
    <div
      role="img"
      aria-label={`${patternType} pattern preview`}
      className={clsx('grid shrink-0', still ? 'gap-px' : 'gap-[3px]')}
      style={{
        gridTemplate: `repeat(${size}, ${boxPx ? '1fr' : `${cellPx}px`}) / repeat(${size}, ${boxPx ? '1fr' : `${cellPx}px`})`,
        ...(boxPx && { width: boxPx, height: boxPx }),
      }}
    >
      {Array.from({ length: size * size }, (_, square) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: a square is its place
          key={square}
          className={clsx(
            'transition-colors duration-200',
            !still && 'rounded-[3px]',
            lit.has(square) ? 'bg-ink' : 'bg-pressed',
          )}
        />
      ))}
    </div>
  );
};
