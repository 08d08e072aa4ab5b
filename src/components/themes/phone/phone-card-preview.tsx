/*
 * Draws a sample phone screen with one bingo card, styled from the phone half of a theme. The
 * chosen stage and the card give each square a state, and that state picks its background, its
 * text colour and the layer between the two. Colours and pictures are stacked in order: page, page
 * picture, panel, panel picture, squares, and at the message stage a box over everything. The only
 * state kept here is the address of a card logo that failed to load.
 */
import clsx from 'clsx';
import { type CSSProperties, useRef, useState } from 'react';
import { over, readable, readableOn, rgba } from '../../../../lib/vendor/card-theme/colours.ts';
import type { DigitalHalf } from '../../../../lib/vendor/card-theme/index.ts';
import { type PreviewCard, phoneSquareState, type SquareState, type Stage } from './square-state.ts';
import { useFittedTitles } from './use-fitted-titles.ts';

const WHITE = '#ffffff';

/**
 * The family is quoted for CSS: Open Sans gives "Open Sans", Arial, sans-serif. An empty family
 * leaves just Arial, sans-serif.
 */
const fontOf = (family: string) => `${family && `${JSON.stringify(family)}, `}Arial, sans-serif`;

/**
 * Without an address nothing is drawn. The picture is placed absolutely, so the content after it
 * must be positioned as well, here by the relative class, to be painted over it.
 */
const Picture = ({ url, fit, opacity }: { url: string | null; fit: 'cover' | 'contain'; opacity: number }) =>
  url && <img src={url} alt="" className="absolute inset-0 size-full" style={{ objectFit: fit, opacity }} />;

/**
 * The record type demands a colour for every state, so a newly added state will not compile until
 * it has one. A square that is one to go keeps the plain title colour and stands out by its frame
 * alone.
 */
const textColours = (theme: DigitalHalf): Readonly<Record<SquareState, string>> => ({
  plain: theme.title.color,
  next: theme.title.color,
  marked: theme.marked.fg,
  free: theme.free.fg,
  win: theme.win.fg,
  double: theme.doubles.fg,
});

/**
 * Gives the square itself its look, beneath any layer. The free square swaps the cell colour for
 * its own and takes no opacity. The glow of a one to go square reaches past its edge, so the
 * square is raised by one, or its later neighbours would paint over it.
 */
const squareStyle = (theme: DigitalHalf, state: SquareState): CSSProperties => {
  const { cell, grid, free, next } = theme;
  return {
    border: `${grid.width}px solid ${grid.color}`,
    background: state === 'free' ? free.bg : rgba(cell.bg, cell.bgOpacity),
    color: textColours(theme)[state],
    ...(state === 'next' && {
      boxShadow: `inset 0 0 0 4px ${next.color}, 0 0 18px 6px ${rgba(next.color, 0.9)}`,
      zIndex: 1,
    }),
  };
};

/** What lies between a square and its title. */
const layerStyle = ({ marked, win, doubles }: DigitalHalf, state: SquareState): CSSProperties | null => {
  if (state === 'win') return { inset: 0, background: rgba(win.bg, win.bgOpacity) };
  if (state === 'double') return { inset: 0, background: rgba(doubles.bg, doubles.bgOpacity) };
  // Plain, next and free squares have no layer: what sets them apart is already in the style of
  // the square.
  if (state !== 'marked') return null;
  // The rounder the mark, the further it draws in from the edges, at 0.16 of the radius and to one
  // decimal. A radius of 0 fills the square, 25 gives an inset of 4%, and 33 gives 5.28, rounded
  // to 5.3%.
  return {
    inset: `${Math.round(marked.radius * 0.16 * 10) / 10}%`,
    borderRadius: `${marked.radius}%`,
    background: rgba(marked.bg, marked.bgOpacity),
    ...(marked.border && { boxShadow: `inset 0 0 0 1px ${marked.borderColor}` }),
  };
};

/**
 * The number of rows also serves as the number of columns, so the card must be square. The zero
 * minimum keeps a long word from widening its column.
 */
const Squares = ({ theme, card, stage }: { theme: DigitalHalf; card: PreviewCard; stage: Stage }) => {
  const grid = useRef<HTMLDivElement>(null);
  const { title } = theme;
  // Fitting needs the laid-out grid, hence the ref; the card, the theme and the number of columns
  // go along with it.
  useFittedTitles(grid, card, theme, card.length);
  return (
    <div
      ref={grid}
      className="relative grid"
      style={{
        gridTemplateColumns: `repeat(${card.length}, minmax(0, 1fr))`,
        fontFamily: fontOf(title.family),
        fontWeight: title.bold ? 700 : 400,
        textTransform: title.upper ? 'uppercase' : 'none',
      }}
    >
      {card.flatMap((line, row) =>
        line.map((square, column) => {
          // The whole card and the place are handed over, not just the square, since a winning
          // line cannot be told from one square.
          const state = phoneSquareState(card, row, column, stage);
          const layer = layerStyle(theme, state);
          return (
            <div
              // biome-ignore lint/suspicious/noArrayIndexKey: a square is its place
              key={`${row}-${column}`}
              className="relative flex aspect-square items-center justify-center"
              style={squareStyle(theme, state)}
            >
              {layer && <span className="absolute" style={layer} />}
              <span
                data-title={square.free ? 'free' : 'song'}
                className="relative w-[calc(100%-4px)] break-normal text-center leading-[1.2]"
              >
                {square.title}
              </span>
            </div>
          );
        }),
      )}
    </div>
  );
};

/**
 * Takes the page colour already laid over white, so that the box is solid and the card does not
 * show through it. Both text colours are checked against that colour before use.
 */
const Message = ({ theme, page }: { theme: DigitalHalf; page: string }) => (
  <div className="absolute inset-0 flex items-center justify-center p-6">
    <div
      className="flex w-full flex-col items-center gap-4 rounded-card p-6 text-center shadow-float"
      style={{
        background: page,
        border: `1px solid ${theme.grid.color}`,
        color: readableOn(page, theme.title.color),
      }}
    >
      <b className="text-heading" style={{ color: readableOn(page, theme.header.color) }}>
        Game Over
      </b>
      Thank you for playing!
      <span
        className="rounded-control px-5 py-3 font-bold"
        style={{ background: theme.button.bg, color: theme.button.fg }}
      >
        Leave a Review
      </span>
    </div>
  </div>
);

/** One card as a player's phone shows it. */
export const PhoneCardPreview = ({
  theme,
  picture,
  cardPicture,
  logo,
  cardLogo,
  card,
  stage,
  heading,
}: {
  theme: DigitalHalf;
  picture: string | null;
  cardPicture: string | null;
  /** The theme's own. */
  logo: string | null;
  /** What phones show without one. */
  cardLogo: string | null;
  card: PreviewCard;
  stage: Stage;
  heading: string;
}) => {
  // Remembers which address failed, not merely that one did, so a different card logo is tried
  // afresh.
  const [brokenLogo, setBrokenLogo] = useState<string | null>(null);
  const { page, card: panel, header, button } = theme;
  const pageColour = over(page.bg, page.bgOpacity, WHITE);
  // The theme's own logo comes first and is shown even if it fails to load; its errors are not
  // recorded. A card logo is left out only while its address is the one that failed.
  const shownLogo = logo ?? (cardLogo === brokenLogo ? null : cardLogo);
  return (
    <div
      role="img"
      aria-label="How a phone will look"
      className="relative mx-auto flex min-h-[560px] w-[330px] max-w-full flex-col gap-3 overflow-hidden rounded-[2rem] border-8 border-[#111] outline outline-edge -outline-offset-1 p-3 text-[14px]"
      style={{ background: pageColour, fontFamily: fontOf('') }}
    >
      <Picture url={picture} fit={page.imageFit} opacity={page.imageOpacity} />
      {shownLogo && (
        <img
          src={shownLogo}
          alt=""
          onError={() => !logo && setBrokenLogo(cardLogo)}
          className="relative mx-auto max-h-12 max-w-[100px] object-contain"
        />
      )}
      <div
        className="relative rounded-card p-2"
        style={{
          background: rgba(panel.bg, panel.bgOpacity),
          border: `1px solid ${panel.bgOpacity === 0 ? 'transparent' : '#ddd'}`,
        }}
      >
        <Picture url={cardPicture} fit={panel.imageFit} opacity={panel.imageOpacity} />
        <p
          className="wrap-anywhere relative mb-2 text-center leading-tight"
          style={{
            fontFamily: fontOf(header.family),
            color: header.color,
            fontSize: header.size,
            fontWeight: header.bold ? 700 : 400,
          }}
        >
          {heading} - Card 12
        </p>
        <Squares theme={theme} card={card} stage={stage} />
      </div>
      <div className="relative text-center text-[13px]" style={{ color: readable(pageColour) }}>
        <p>
          ‹ {'\u00a0'}Card 1 of 2{'\u00a0'} ›
        </p>
        <p>
          ☑ Auto-Mark Played Songs {'\u00a0'} {stage === 'doubles' ? '☑' : '☐'} Show Doubles
        </p>
      </div>
      <span
        className={clsx('relative rounded-control py-3 text-center font-bold', stage !== 'win' && 'opacity-50')}
        style={{ background: button.bg, color: button.fg }}
      >
        {stage === 'win' ? 'CALL BINGO!' : 'Call Bingo'}
      </span>
      {stage === 'message' && <Message theme={theme} page={pageColour} />}
    </div>
  );
};
