/*
 * Draws the form for the printed half of a theme, section by section. No section keeps state: each
 * reads its values from print and sends an edit through change, as the name of a part and just the
 * fields that are new. PaperSettings hands the same props to every section, and the sections hand
 * them on to the shared rows for text and pictures. Adding a picture goes through pickPicture
 * instead, while removing one is an ordinary change.
 */
import type { ReactNode } from 'react';
import {
  MAX_FREE_TEXT,
  PRINT_RANGES,
  type PrintHalf,
  type PrintImageSlot,
  type Range,
} from '../../../../lib/vendor/card-theme/index.ts';
import { Button, Checkbox, Field, Input, Select } from '../../../ui/index.ts';
import { ColorField, EditorSection, FractionSlider, NumberField, WHOLE_CHOICE } from '../controls/fields.tsx';
import { FontPicker } from './font-picker.tsx';
import { type PaperEditor, PICTURE_PARTS } from './use-paper-editor.ts';

/**
 * One shape for all sections, so that props can be spread whole from PaperSettings down to the
 * smallest row.
 */
interface SettingsProps {
  readonly print: PrintHalf;
  /**
   * Borrowed from the editor, so part names and their fields are checked against what it accepts.
   */
  readonly change: PaperEditor['change'];
  /**
   * Null while the fonts are not known, which also holds back the warning about a font that is not
   * installed.
   */
  readonly fonts: readonly string[] | null;
  /** The built-in theme can only be looked at. */
  readonly disabled: boolean;
  /**
   * Asks for a picture for one slot and returns nothing; the new picture shows up here through
   * print.
   */
  readonly pickPicture: (slot: PrintImageSlot) => void;
}

/**
 * Shared by all the opacity sliders below, so that they move alike.
 */
const OPACITY_STEP = 5;

/**
 * Aligns its children at the bottom, so controls stay level when a label above one takes more
 * lines. A third child starts a second row, as with the card number settings.
 */
const Pair = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-2 items-end gap-4">{children}</div>
);

/**
 * The font, colour, size and bold settings of one kind of text. The same part name is used to read
 * from print and to write through change, so one component serves all four kinds.
 */
const TextPart = ({
  label,
  part,
  sizes,
  print,
  change,
  fonts,
  disabled,
}: SettingsProps & {
  label: string;
  /**
   * All four share family, colour, size and bold; only artist and title can also be set in
   * capitals.
   */
  part: 'header' | 'sub' | 'artist' | 'title';
  /**
   * Spread into the number field as they are; without a step, the field's own applies.
   */
  sizes: { range: Range; step?: number };
}) => {
  const { family, color, sizePt, bold } = print[part];
  // Undefined means that this part has no capitals setting, while false means that it is switched
  // off. The checkbox is therefore tested against undefined: a test for truth would hide it as
  // soon as it was unticked. The cast in its handler repeats this condition, which the type
  // checker cannot carry over from upper to part.
  const upper = part === 'artist' || part === 'title' ? print[part].upper : undefined;
  // The warning about a missing font appears once the fonts are read, a family is set and the list
  // lacks exactly that name. With fonts still null nothing is said, as the font may well be there.
  // It only informs: the theme keeps the family it names.
  return (
    <>
      <Pair>
        <FontPicker
          label={label}
          family={family}
          fonts={fonts}
          disabled={disabled}
          onChange={(chosen) => change(part, { family: chosen })}
        />
        <ColorField
          label="Colour"
          value={color}
          disabled={disabled}
          onChange={(chosen) => change(part, { color: chosen })}
        />
      </Pair>
      {family !== '' && fonts && !fonts.includes(family) && (
        <p className="-mt-2 text-small text-warning-ink">
          Not installed on this computer — cards print in the default font instead.
        </p>
      )}
      <div className="flex items-end gap-6">
        <div className="w-32">
          <NumberField
            label="Size (pt)"
            value={sizePt}
            {...sizes}
            disabled={disabled}
            onChange={(size) => change(part, { sizePt: size })}
          />
        </div>
        <Checkbox
          label="Bold"
          checked={bold}
          disabled={disabled}
          onChange={(checked) => change(part, { bold: checked })}
          className="mb-2.5"
        />
        {upper !== undefined && (
          <Checkbox
            label="ALL CAPS"
            checked={upper}
            disabled={disabled}
            onChange={(checked) => change(part as 'artist' | 'title', { upper: checked })}
            className="mb-2.5"
          />
        )}
      </div>
    </>
  );
};

/**
 * The label and the Remove button follow from whether the part holds a picture, so nothing has to
 * be remembered here between choosing and removing.
 */
const PictureButtons = ({
  slot,
  what = 'picture',
  print,
  change,
  disabled,
  pickPicture,
}: SettingsProps & { slot: PrintImageSlot; what?: string }) => {
  // Slots and parts are named differently: pickPicture wants the slot, while print and change want
  // the part that holds the image.
  const part = PICTURE_PARTS[slot];
  // Null is the mark for no picture, and Remove writes the same null back. It sends no other field
  // of the part along.
  const has = print[part].image !== null;
  return (
    <div className="flex gap-4">
      <Button disabled={disabled} onClick={() => pickPicture(slot)}>
        {has ? 'Change' : 'Add'} {what}
      </Button>
      {has && (
        <Button look="quiet" disabled={disabled} onClick={() => change(part, { image: null })}>
          Remove
        </Button>
      )}
    </div>
  );
};

/**
 * The fixed limits of the largest size. TextSize raises the lower one to the smallest size in use.
 */
const [least, most] = PRINT_RANGES.largestText;

/**
 * Keeps the smallest size from passing the largest, from both sides. With 6 and 10 set, raising
 * the smallest to 12 sends 12 for both, while lowering it to 5 leaves the 10 alone. The field for
 * the largest size in turn starts no lower than the smallest. The pair is kept in order even in
 * shrink mode, where the largest is hidden, so switching to max finds usable values.
 */
const TextSize = ({ print: { fit }, change, disabled }: SettingsProps) => (
  <EditorSection
    title="Text size"
    hint="Whatever font you choose, text is always sized so the whole artist and title fit inside the square."
  >
    <Field label="Fitting">
      <Select
        value={fit.mode}
        disabled={disabled}
        options={[
          { value: 'shrink', label: 'Standard — set size, shrunk only when too long' },
          { value: 'max', label: 'Max font size — fill every square' },
        ]}
        onChange={(mode) => change('fit', { mode })}
        className={WHOLE_CHOICE}
      />
    </Field>
    <Pair>
      <NumberField
        label="Smallest size (pt)"
        value={fit.minPt}
        range={PRINT_RANGES.smallestText}
        disabled={disabled}
        onChange={(minPt) => change('fit', { minPt, maxPt: Math.max(minPt, fit.maxPt) })}
      />
      {fit.mode === 'max' && (
        <NumberField
          label="Largest size (pt)"
          value={fit.maxPt}
          range={[Math.max(least, fit.minPt), most]}
          disabled={disabled}
          onChange={(maxPt) => change('fit', { maxPt })}
        />
      )}
    </Pair>
  </EditorSection>
);

/**
 * Settings for the logo and the texts at the top of the card. The card number draws on two parts:
 * its font is chosen together with the playlist name under header, while its colour, ring and size
 * belong to number.
 */
const Header = (props: SettingsProps) => {
  // The props are also kept whole, because the picture and text rows below take all of them.
  const { print, change, disabled } = props;
  return (
    <EditorSection title="Header">
      <Field
        label="Logo for this theme (optional)"
        hint={
          print.logo.image
            ? 'Cards in this theme print this logo instead of the one in Card Settings.'
            : 'Without one, the logo from Card Settings is used. Add one here if that logo does not suit this card, such as a light version for a dark background, or a different venue.'
        }
      >
        <PictureButtons {...props} slot="logo" what="logo" />
      </Field>
      <TextPart
        {...props}
        part="header"
        label="Playlist name & card number font"
        sizes={{ range: PRINT_RANGES.header, step: 0.5 }}
      />
      <TextPart {...props} part="sub" label="Header text font" sizes={{ range: PRINT_RANGES.headerText, step: 0.5 }} />
      <Pair>
        <ColorField
          label="Card number colour"
          value={print.number.color}
          disabled={disabled}
          onChange={(color) => change('number', { color })}
        />
        <ColorField
          label="Number ring colour"
          value={print.number.ring}
          disabled={disabled}
          onChange={(ring) => change('number', { ring })}
        />
        <NumberField
          label="Card number size (pt)"
          value={print.number.sizePt}
          range={PRINT_RANGES.cardNumber}
          disabled={disabled}
          onChange={(sizePt) => change('number', { sizePt })}
        />
      </Pair>
    </EditorSection>
  );
};

/**
 * Square colour and square opacity are separate fields, so the squares can be made see-through
 * without losing their colour. That is what lets the card background show, as the hint in the next
 * section says. Line width moves in quarter points, finer than the half points of the header
 * texts.
 */
const Squares = ({ print: { cell, grid }, change, disabled }: SettingsProps) => (
  <EditorSection title="Squares & grid">
    <Pair>
      <ColorField label="Square colour" value={cell.bg} disabled={disabled} onChange={(bg) => change('cell', { bg })} />
      <FractionSlider
        label="Square opacity"
        step={OPACITY_STEP}
        value={cell.bgOpacity}
        disabled={disabled}
        onChange={(bgOpacity) => change('cell', { bgOpacity })}
      />
      <ColorField
        label="Grid line colour"
        value={grid.color}
        disabled={disabled}
        onChange={(color) => change('grid', { color })}
      />
      <NumberField
        label="Grid line width (pt)"
        value={grid.widthPt}
        range={PRINT_RANGES.gridLine}
        step={0.25}
        disabled={disabled}
        onChange={(widthPt) => change('grid', { widthPt })}
      />
    </Pair>
  </EditorSection>
);

/**
 * The colour can always be set, but opacity and fit of the picture appear only while there is one.
 * Hiding them resets nothing: their values stay in print.
 */
const Background = (props: SettingsProps) => {
  const { print, change, disabled } = props;
  const { card } = print;
  return (
    <EditorSection
      title="Card background"
      hint="Sits behind the whole card. Lower the square opacity above to let it show through."
    >
      <Pair>
        <ColorField
          label="Background colour"
          value={card.bg}
          disabled={disabled}
          onChange={(bg) => change('card', { bg })}
        />
        <FractionSlider
          label="Colour opacity"
          step={OPACITY_STEP}
          value={card.bgOpacity}
          disabled={disabled}
          onChange={(bgOpacity) => change('card', { bgOpacity })}
        />
      </Pair>
      <PictureButtons {...props} slot="cardBg" />
      {card.image && (
        <Pair>
          <FractionSlider
            label="Picture opacity"
            step={OPACITY_STEP}
            value={card.imageOpacity}
            disabled={disabled}
            onChange={(imageOpacity) => change('card', { imageOpacity })}
          />
          <Field label="Picture fit">
            <Select
              value={card.imageFit}
              disabled={disabled}
              options={[
                { value: 'cover', label: 'Fill the card' },
                { value: 'contain', label: 'Show the whole picture' },
              ]}
              onChange={(imageFit) => change('card', { imageFit })}
            />
          </Field>
        </Pair>
      )}
    </EditorSection>
  );
};

/**
 * Settings for the centre square of the 5x5-free grid. The choice between word and star matters
 * only without a picture, yet it stays on show when there is one, so it can be set beforehand.
 */
const FreeSpace = (props: SettingsProps) => {
  const { print, change, disabled } = props;
  const { free } = print;
  // Decides both whether the text field is shown and what the colour is called. Word and star
  // share one colour field, so changing between them keeps the colour. The word is not cleared
  // either: choosing the star sends the fallback alone, and the old text is there again on the way
  // back.
  const star = free.fallback === 'star';
  return (
    <EditorSection
      title="Free space"
      hint="For 5x5 cards with a free centre square. Without a picture here, the word or star below is printed."
    >
      <PictureButtons {...props} slot="freeSpace" />
      <Pair>
        <Field label="With no picture, show">
          <Select
            value={free.fallback}
            disabled={disabled}
            options={[
              { value: 'text', label: 'Text' },
              { value: 'star', label: 'A star' },
            ]}
            onChange={(fallback) => change('free', { fallback })}
          />
        </Field>
        {!star && (
          <Field label="Text">
            <Input
              value={free.text}
              maxLength={MAX_FREE_TEXT}
              disabled={disabled}
              onChange={(text) => change('free', { text })}
            />
          </Field>
        )}
      </Pair>
      <Pair>
        <ColorField
          label={star ? 'Star colour' : 'Text colour'}
          value={free.color}
          disabled={disabled}
          onChange={(color) => change('free', { color })}
        />
        <ColorField
          label="Square colour"
          value={free.fill}
          disabled={disabled}
          onChange={(fill) => change('free', { fill })}
        />
        <FractionSlider
          label="Square opacity"
          step={OPACITY_STEP}
          value={free.fillOpacity}
          disabled={disabled}
          onChange={(fillOpacity) => change('free', { fillOpacity })}
        />
      </Pair>
    </EditorSection>
  );
};

/** Everything that makes up the printed card. */
export const PaperSettings = (props: SettingsProps) => (
  <div className="flex flex-col gap-6">
    <TextSize {...props} />
    <EditorSection title="Song squares">
      <TextPart {...props} part="artist" label="Artist font" sizes={{ range: PRINT_RANGES.song }} />
      <hr className="border-line" />
      <TextPart {...props} part="title" label="Song title font" sizes={{ range: PRINT_RANGES.song }} />
    </EditorSection>
    <Header {...props} />
    <Squares {...props} />
    <Background {...props} />
    <FreeSpace {...props} />
  </div>
);
