/** What the card page tells of its text. */
export interface CardPageReport {
  readonly grown: number;
  readonly shrunk: number;
  readonly overflowing: number;
}

/** How the text of the cards fitted into their squares. */
export const FitReport = ({ report }: { report: CardPageReport | null }) => {
  if (!report) return <p className="text-muted text-small">Fitting text…</p>;
  const { grown, shrunk, overflowing } = report;
  const parts = [grown > 0 && `${grown} enlarged`, shrunk > 0 && `${shrunk} shrunk to fit`].filter(Boolean);
  return (
    <p className="text-muted text-small tabular-nums">
      {parts.join(' · ') || 'All text fits at its set size'}
      {overflowing > 0 && <span className="text-warning-ink"> · {overflowing} too long even at the smallest size</span>}
    </p>
  );
};
