/*
 * Describes, as data, which style settings can be edited and under which headings. The types tie
 * each kind of field to columns whose value fits it, so a number input cannot be bound to a text
 * column. `pixels` and `look` build the fields that sections have in common, and
 * `OVERLAY_SECTIONS` puts them in the order in which they are shown.
 */
import type { DisplayStyle } from '../../../lib/common/account/settings.ts';

/**
 * Maps each column to its own name if its value fits and to `never` if not, then reads out all the
 * results. `never` drops out of the union, so only the names that fit remain.
 */
type ColumnOf<Value> = { [C in keyof DisplayStyle]: DisplayStyle[C] extends Value ? C : never }[keyof DisplayStyle];
type MeasureColumn = ColumnOf<number | null>;
type TextColumn = ColumnOf<string | null>;

/** Numbers may be typed beyond `max`; it bounds the arrow keys. */
interface Measure {
  readonly kind: 'measure';
  readonly label: string;
  /**
   * `video_font_size` is accepted here, while `video_font_color` fails the type check.
   */
  readonly column: MeasureColumn;
  /**
   * 0 for all measures but the scroll rate, which starts at 1.
   */
  readonly min: number;
  readonly max: number;
  readonly unit: string;
}

/**
 * `kind` tells the members apart: once it is checked, the type of `column` is known too.
 */
export type StyleField =
  Measure | { readonly kind: 'colour' | 'text'; readonly label: string; readonly column: TextColumn };

const pixels = (label: string, column: MeasureColumn): Measure => ({
  kind: 'measure',
  label,
  column,
  min: 0,
  max: 200,
  unit: 'px',
});

/**
 * The four settings each text has, in display order. Font size and opacity have the same type, as
 * have the two colours, so the compiler does not notice if two of them are swapped.
 */
const look = (
  fontSize: MeasureColumn,
  fontColour: TextColumn,
  background: TextColumn,
  opacity: MeasureColumn,
): readonly StyleField[] => [
  pixels('Font', fontSize),
  { kind: 'colour', label: 'Colour', column: fontColour },
  { kind: 'colour', label: 'Background', column: background },
  { kind: 'measure', label: 'Opacity', column: opacity, min: 0, max: 100, unit: '%' },
];

/** What the Game Window writes on the venue screen, and how each text is styled. */
export const OVERLAY_SECTIONS: readonly { readonly title: string; readonly fields: readonly StyleField[] }[] = [
  {
    title: 'Video overlay',
    fields: look('video_font_size', 'video_font_color', 'video_background_color', 'video_opacity'),
  },
  {
    title: 'Game name overlay',
    fields: look(
      'broadcast_game_font_size',
      'broadcast_game_font_color',
      'broadcast_game_background_color',
      'broadcast_game_background_opacity',
    ),
  },
  {
    title: 'Artist / title overlay',
    fields: look(
      'broadcast_title_font_size',
      'broadcast_title_font_color',
      'broadcast_title_background_color',
      'broadcast_title_background_opacity',
    ),
  },
  {
    title: 'Played songs panel',
    fields: [
      { kind: 'text', label: 'Header text', column: 'played_header' },
      ...look('played_font_size', 'played_font_color', 'played_background_color', 'played_background_opacity'),
      pixels('Header margin', 'played_header_margin'),
      pixels('Row margin', 'played_artist_title_margin'),
      { kind: 'measure', label: 'Scroll rate', column: 'played_scroll_rate', min: 1, max: 500, unit: 'px/s' },
    ],
  },
];
