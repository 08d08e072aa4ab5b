/** How far something is, 0 to 100. */
export const ProgressBar = ({ percent, label }: { percent: number; label: string }) => {
  // Values out of range stop at the ends: 130 fills the bar, -5 empties it. 41.6 is announced as
  // 42 but drawn 41.6% wide.
  const shown = Math.min(100, Math.max(0, percent));
  return (
    <div
      role="progressbar"
      aria-label={label}
      aria-valuenow={Math.round(shown)}
      aria-valuemin={0}
      aria-valuemax={100}
      className="h-2 overflow-hidden rounded-full bg-pressed"
    >
      <div
        className="h-full rounded-full bg-accent-edge transition-[width] duration-200"
        style={{ width: `${shown}%` }}
      />
    </div>
  );
};
