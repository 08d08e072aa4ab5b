import clsx from 'clsx';

const SONGS = [
  ['The Lanterns', 'Midnight Ferry'],
  ['Odette', 'Paper Moon'],
  ['Kid Corona', 'Turn It Up'],
  ['Marlow & Sons', 'Long Way Down'],
  ['Nova Lane', 'Neon Hearts'],
  ['The Regents', 'Saturday King'],
  ['June Avery', 'Slow Burner'],
  ['Disco Atlas', 'Round Again'],
  ['Bluebird', 'Radio Summer'],
  ['Tall Ships', 'Carry Me Home'],
  ['Lola Vance', 'Dance or Leave'],
  ['The Parade', 'One More Song'],
  ['Copper Sky', 'Runaway Train'],
  ['Mimi Duke', 'Sugar Rush'],
  ['Night Bus', 'Last Orders'],
  ['Fontaine', 'Gold Dust'],
] as const;

/** The squares in the order in which their songs were played; the last one makes the line. */
const MARKED = [4, 10, 1, 5, 7, 6];

/** What the product is: a card of songs being marked, up to the line that wins. */
export const SampleCard = () => (
  // The printed card is light in both looks.
  <div
    aria-hidden
    className="light w-[min(33rem,80%,92vh)] -rotate-3 select-none rounded-card border border-line bg-surface p-[4%] text-ink shadow-float"
  >
    <p className="mb-[3%] flex items-baseline justify-between font-display text-heading">
      Friday Night
      <span className="text-muted">No. 27</span>
    </p>
    <div className="grid grid-cols-4 border-ink border-t border-l">
      {SONGS.map(([artist, title], square) => {
        const turn = MARKED.indexOf(square);
        return (
          <div
            key={title}
            className="relative grid aspect-[1.15] place-content-center border-ink border-r border-b p-1 text-center text-small leading-4.5"
          >
            {turn >= 0 && (
              <span
                className={clsx('absolute inset-[7%] m-auto aspect-square h-[86%] animate-mark rounded-full bg-accent')}
                style={{ animationDelay: `${600 + 700 * turn}ms` }}
              />
            )}
            <span className="relative text-muted">{artist}</span>
            <span className="relative font-semibold">{title}</span>
          </div>
        );
      })}
    </div>
  </div>
);
