/*
 * Presents the phone half of a theme as a column of sections, each setting one or two parts of it.
 * The controls hold no values of their own: they show what the theme says and send a partial
 * change, named by its part, to the editor, and the new theme comes back in as a prop. Most
 * sections are memoised and get just the parts they set, so dragging one slider does not redraw
 * the others. Logo, page and panel also deal with pictures and are drawn every time.
 */
import { memo, type ReactNode } from 'react';
import { type DigitalHalf, PHONE_RANGES } from '../../../../lib/vendor/card-theme/index.ts';
import { Button, Checkbox, Field, Select } from '../../../ui/index.ts';
import { ColorField, EditorSection, FractionSlider, NumberField } from '../controls/fields.tsx';
import { PhoneFontSelect } from './phone-font-select.tsx';
import type { PhoneEditor, PictureRole } from './use-phone-editor.ts';

/**
 * What the picture controls need as well: the whole editor, since they pick, remove and look up
 * pictures besides changing settings.
 */
interface SettingsProps {
  readonly theme: DigitalHalf;
  readonly editor: PhoneEditor;
  readonly disabled: boolean;
}

/**
 * Aligned at the bottom, so that a control with a label above it and a lone checkbox stand on one
 * line.
 */
const Pair = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-2 items-end gap-4">{children}</div>
);

/**
 * The role named by picture goes to the editor unchanged for looking up, picking and removing.
 * Only the visible words differ, through label and what: "Choose picture…" or "Change logo…".
 */
const PictureButtons = ({
  label,
  what = 'picture',
  picture,
  editor,
  disabled,
}: Omit<SettingsProps, 'theme'> & { label: string; what?: string; picture: PictureRole }) => {
  // What counts is whether the editor has a picture to show for this role. Without one there is
  // nothing to remove, and the button is left out.
  const has = editor.shownPicture(picture) !== null;
  return (
    <Field label={label}>
      <div className="flex gap-4">
        <Button disabled={disabled} onClick={() => editor.pickPicture(picture)}>
          {has ? 'Change' : 'Choose'} {what}…
        </Button>
        {has && (
          <Button look="quiet" disabled={disabled} onClick={() => editor.removePicture(picture)}>
            Remove
          </Button>
        )}
      </div>
    </Field>
  );
};

/** A picture behind the cards or behind one card: how much of it is seen, and how it fills its place. */
const Backdrop = (props: SettingsProps & { part: 'page' | 'card'; label: string; cover: string }) => {
  // The cover prop is the wording for the choice that fills the place, not the fit itself, because
  // page and panel describe it differently.
  const { part, label, cover, theme, editor, disabled } = props;
  // Opacity and fit are stored with the part, not with the picture. Their controls are hidden
  // while no picture is shown, which leaves the stored values alone.
  const { imageOpacity, imageFit } = theme[part];
  return (
    <>
      <PictureButtons {...props} label={label} picture={part} />
      {editor.shownPicture(part) && (
        <Pair>
          <FractionSlider
            label="Picture opacity"
            value={imageOpacity}
            disabled={disabled}
            onChange={(value) => editor.change(part, { imageOpacity: value })}
          />
          <Field label="Picture fit">
            <Select
              value={imageFit}
              disabled={disabled}
              options={[
                { value: 'cover', label: cover },
                { value: 'contain', label: 'Show the whole picture' },
              ]}
              onChange={(fit) => editor.change(part, { imageFit: fit })}
            />
          </Field>
        </Pair>
      )}
    </>
  );
};

/**
 * Passed on as one object to the memoised sections, so it must stay the same object between
 * renders; a new one with equal lists would redraw them.
 */
interface Fonts {
  readonly phoneFonts: readonly string[];
  readonly installedFonts: readonly string[];
}

/** A section is drawn anew only when a part of the theme that it sets has changed, so that the card follows a slider. */
type SectionProps<Part extends keyof DigitalHalf> = Pick<DigitalHalf, Part> &
  Pick<PhoneEditor, 'change'> & { disabled: boolean };

/**
 * The size is kept within the range that the theme library gives for headings, and the preview
 * uses it directly as pixels.
 */
const Heading = memo(({ header, change, disabled, fonts }: SectionProps<'header'> & { fonts: Fonts }) => (
  <EditorSection
    title="Card heading"
    hint="The playlist's name and the card's number, over each card. On a phone where a larger heading would push Call Bingo off the screen, the heading is made smaller until the button fits."
  >
    <Pair>
      <PhoneFontSelect
        {...fonts}
        disabled={disabled}
        value={header.family}
        onChange={(family) => change('header', { family })}
      />
      <ColorField
        label="Colour"
        value={header.color}
        disabled={disabled}
        onChange={(color) => change('header', { color })}
      />
      <NumberField
        label="Size (px)"
        value={header.size}
        range={PHONE_RANGES.header}
        disabled={disabled}
        onChange={(size) => change('header', { size })}
      />
      <Checkbox
        label="Bold"
        checked={header.bold}
        disabled={disabled}
        onChange={(bold) => change('header', { bold })}
        className="mb-2.5"
      />
    </Pair>
  </EditorSection>
));

/**
 * Sets two parts of the theme, the cell and the grid, so a change in either redraws it. The
 * opacity acts on the cell colour alone: lines and titles stay solid. Line widths go in half
 * pixels.
 */
const Squares = memo(({ cell, grid, change, disabled }: SectionProps<'cell' | 'grid'>) => (
  <EditorSection title="Squares" hint="Lower the opacity to show a picture through the squares.">
    <Pair>
      <ColorField label="Colour" value={cell.bg} disabled={disabled} onChange={(bg) => change('cell', { bg })} />
      <FractionSlider
        label="Opacity"
        value={cell.bgOpacity}
        disabled={disabled}
        onChange={(bgOpacity) => change('cell', { bgOpacity })}
      />
      <ColorField
        label="Grid lines"
        value={grid.color}
        disabled={disabled}
        onChange={(color) => change('grid', { color })}
      />
      <NumberField
        label="Line width (px)"
        value={grid.width}
        range={PHONE_RANGES.gridLine}
        step={0.5}
        disabled={disabled}
        onChange={(width) => change('grid', { width })}
      />
    </Pair>
  </EditorSection>
));

/**
 * A size of 0 stands for the phone's own size. Ticking the box stores 0 and hides the number
 * field; clearing it starts at 16. The size controls appear only in shrink mode, but changing the
 * mode touches nothing except the mode, so a size of 20 is still there on the way back.
 */
const Titles = memo(({ title, fit, change, disabled, fonts }: SectionProps<'title' | 'fit'> & { fonts: Fonts }) => (
  <EditorSection
    title="Song titles"
    hint="Every font on this computer is offered, but a phone can only use fonts it already has: one without this font shows a standard font instead, and any font gives way for characters it does not have (other scripts, symbols). A size is for a 4 x 4 card; larger grids use a smaller one in proportion."
  >
    <Pair>
      <PhoneFontSelect
        {...fonts}
        disabled={disabled}
        value={title.family}
        onChange={(family) => change('title', { family })}
      />
      <ColorField
        label="Colour"
        value={title.color}
        disabled={disabled}
        onChange={(color) => {
          // The colour of the titles is held in two parts of the theme, and both are set here so
          // that they stay the same. The preview reads this one.
          change('title', { color });
          change('cell', { fg: color });
        }}
      />
    </Pair>
    <Field label="Text size">
      <Select
        value={fit.mode}
        disabled={disabled}
        options={[
          { value: 'shrink', label: 'Standard size, made smaller to fit' },
          { value: 'max', label: 'As large as fits each square' },
        ]}
        onChange={(mode) => change('fit', { mode })}
      />
    </Field>
    {fit.mode === 'shrink' && (
      <Pair>
        <Checkbox
          label="The phone's own size"
          checked={title.size === 0}
          disabled={disabled}
          onChange={(own) => change('title', { size: own ? 0 : 16 })}
          className="mb-2.5"
        />
        {title.size !== 0 && (
          <NumberField
            label="Size (px)"
            value={title.size}
            range={PHONE_RANGES.title}
            disabled={disabled}
            onChange={(size) => change('title', { size })}
          />
        )}
      </Pair>
    )}
    <div className="flex gap-8">
      <Checkbox label="Bold" checked={title.bold} disabled={disabled} onChange={(bold) => change('title', { bold })} />
      <Checkbox
        label="ALL CAPS"
        checked={title.upper}
        disabled={disabled}
        onChange={(upper) => change('title', { upper })}
      />
    </div>
  </EditorSection>
));

/**
 * The second entry of the range is the radius at which the rounding slider stands at its far end.
 */
const [, ROUND] = PHONE_RANGES.markRadius;

/**
 * The slider works in shares and the theme in radii, so the value is divided on the way in and
 * multiplied on the way out. If the full radius were 50, a stored 25 would show as 0.5, and moving
 * to 0.8 would store 40. The border colour is offered only while the border is on, yet it is kept
 * when the border goes off.
 */
const Marks = memo(({ marked, change, disabled }: SectionProps<'marked'>) => (
  <EditorSection
    title="Marked squares"
    hint="Lower the opacity to see the square, or a picture, through the mark; a border keeps a faint mark clear. Rounding takes the mark from a full square down to a dot in the middle."
  >
    <Pair>
      <ColorField label="Colour" value={marked.bg} disabled={disabled} onChange={(bg) => change('marked', { bg })} />
      <FractionSlider
        label="Opacity"
        value={marked.bgOpacity}
        disabled={disabled}
        onChange={(bgOpacity) => change('marked', { bgOpacity })}
      />
      <ColorField label="Title" value={marked.fg} disabled={disabled} onChange={(fg) => change('marked', { fg })} />
      <FractionSlider
        label="Rounding"
        value={marked.radius / ROUND}
        disabled={disabled}
        onChange={(share) => change('marked', { radius: share * ROUND })}
      />
      <Checkbox
        label="Border"
        checked={marked.border}
        disabled={disabled}
        onChange={(border) => change('marked', { border })}
        className="mb-2.5"
      />
      {marked.border && (
        <ColorField
          label="Border colour"
          value={marked.borderColor}
          disabled={disabled}
          onChange={(borderColor) => change('marked', { borderColor })}
        />
      )}
    </Pair>
  </EditorSection>
));

/**
 * There is no opacity here because the free colour replaces the square's own, and the preview
 * draws it solid.
 */
const FreeSquare = memo(({ free, change, disabled }: SectionProps<'free'>) => (
  <EditorSection title="Free square">
    <Pair>
      <ColorField label="Colour" value={free.bg} disabled={disabled} onChange={(bg) => change('free', { bg })} />
      <ColorField label="Star" value={free.fg} disabled={disabled} onChange={(fg) => change('free', { fg })} />
    </Pair>
  </EditorSection>
));

/**
 * The winning colour is a layer over the square and has an opacity; the one to go colour only
 * draws a frame and its glow, so it needs none. The title of a square that is one to go keeps the
 * ordinary colour.
 */
const Win = memo(({ win, next, change, disabled }: SectionProps<'win' | 'next'>) => (
  <EditorSection
    title="Winning line and one to go"
    hint="What tells a player they have won, or are one square away. Gold unless your theme's colours would hide it. Use Show, above the phone, to see each."
  >
    <Pair>
      <ColorField label="Winning squares" value={win.bg} disabled={disabled} onChange={(bg) => change('win', { bg })} />
      <FractionSlider
        label="Opacity"
        value={win.bgOpacity}
        disabled={disabled}
        onChange={(bgOpacity) => change('win', { bgOpacity })}
      />
      <ColorField label="Winning title" value={win.fg} disabled={disabled} onChange={(fg) => change('win', { fg })} />
      <ColorField
        label="One to go frame"
        value={next.color}
        disabled={disabled}
        onChange={(color) => change('next', { color })}
      />
    </Pair>
  </EditorSection>
));

/**
 * Works like the winning colour: a layer over the whole square, with a title colour of its own
 * that takes the place of the ordinary one.
 */
const Doubles = memo(({ doubles, change, disabled }: SectionProps<'doubles'>) => (
  <EditorSection
    title="Show Doubles"
    hint="A song that is on more than one of a player's cards, while they have Show Doubles ticked. Lower the opacity to see the square through it. Choose Show Doubles under Show, above the phone, to see it."
  >
    <Pair>
      <ColorField label="Colour" value={doubles.bg} disabled={disabled} onChange={(bg) => change('doubles', { bg })} />
      <FractionSlider
        label="Opacity"
        value={doubles.bgOpacity}
        disabled={disabled}
        onChange={(bgOpacity) => change('doubles', { bgOpacity })}
      />
      <ColorField label="Title" value={doubles.fg} disabled={disabled} onChange={(fg) => change('doubles', { fg })} />
    </Pair>
  </EditorSection>
));

/**
 * One pair of colours serves several buttons. The preview draws Call Bingo at half strength except
 * at the winning stage, so the colours are seen in full there or on the message.
 */
const Buttons = memo(({ button, change, disabled }: SectionProps<'button'>) => (
  <EditorSection
    title="Buttons"
    hint="Join, Call Bingo, and the button on a message. Messages, the join screen and Game Over take the page's background, the card heading's colour, the titles' colour and the grid lines' colour. Choose A message under Show to see one."
  >
    <Pair>
      <ColorField label="Colour" value={button.bg} disabled={disabled} onChange={(bg) => change('button', { bg })} />
      <ColorField label="Text" value={button.fg} disabled={disabled} onChange={(fg) => change('button', { fg })} />
    </Pair>
  </EditorSection>
));

/** Every part of the phone card, from the page behind it to its buttons. */
export const PhoneSettings = (props: SettingsProps & { fonts: Fonts }) => {
  const { theme, editor, disabled, fonts } = props;
  // Taken out by itself because the memoised sections compare their props one by one. They need
  // this function to stay the same between renders, while the editor object may be a new one.
  const { change } = editor;
  // This object is new on every render, which does no harm: it is spread into the sections, and
  // memo compares its members, not the object.
  const common = { change, disabled };
  // Each part is handed on as it is, never copied, so that an untouched part remains the same
  // object and its section is skipped. Picking a page background also sets its opacity to 1, so a
  // theme that came with a fainter page shows the picked colour in full.
  const { page, card, header, cell, grid, title, fit, marked, free, win, next, doubles, button } = theme;
  return (
    <div className="flex flex-col gap-6">
      <EditorSection
        title="Logo"
        hint="Optional. Shown at the top of players' phones instead of your card logo while this theme is in use: a light logo for a dark page, say. Without one, phones show your card logo."
      >
        <PictureButtons {...props} label="This theme's logo" what="logo" picture="logo" />
      </EditorSection>
      <EditorSection
        title="Page"
        hint="The colour sits behind the picture: lower the picture's opacity to let it through."
      >
        <ColorField
          label="Background"
          value={page.bg}
          disabled={disabled}
          onChange={(bg) => change('page', { bg, bgOpacity: 1 })}
        />
        <Backdrop {...props} part="page" label="Background picture" cover="Fill the screen" />
      </EditorSection>
      <EditorSection
        title="Card panel"
        hint="The panel each card sits on. At 0% its colour is not drawn and the page shows straight through. Its picture sits over the colour and behind the squares."
      >
        <Pair>
          <ColorField label="Colour" value={card.bg} disabled={disabled} onChange={(bg) => change('card', { bg })} />
          <FractionSlider
            label="Colour opacity"
            value={card.bgOpacity}
            disabled={disabled}
            onChange={(bgOpacity) => change('card', { bgOpacity })}
          />
        </Pair>
        <Backdrop {...props} part="card" label="Panel picture" cover="Fill the panel" />
      </EditorSection>
      <Heading header={header} {...common} fonts={fonts} />
      <Squares cell={cell} grid={grid} {...common} />
      <Titles title={title} fit={fit} {...common} fonts={fonts} />
      <Marks marked={marked} {...common} />
      <FreeSquare free={free} {...common} />
      <Win win={win} next={next} {...common} />
      <Doubles doubles={doubles} {...common} />
      <Buttons button={button} {...common} />
    </div>
  );
};
