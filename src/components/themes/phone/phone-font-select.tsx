/*
 * Offers the fonts for a phone theme in one select: the phone's own, those that phones share, then
 * those of this computer. Names are matched without regard to case, so no font is offered in both
 * groups.
 */
import { Field, Select } from '../../../ui/index.ts';
import { WHOLE_CHOICE } from '../controls/fields.tsx';

/**
 * Ignores case, so Arial and arial count as one font.
 */
const sameName = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

/** A font for phones. Those that nearly every phone has come first; one that this computer lacks is kept all the same. */
export const PhoneFontSelect = ({
  value,
  phoneFonts,
  installedFonts,
  disabled,
  onChange,
}: {
  value: string;
  phoneFonts: readonly string[];
  installedFonts: readonly string[];
  disabled: boolean;
  onChange: (family: string) => void;
}) => {
  const others = installedFonts.filter((font) => !phoneFonts.some((phoneFont) => sameName(phoneFont, font)));
  // Finds the spelling used in the options, since the select is given that as its value: a stored
  // "arial" selects "Arial". A font that is not found gets an option of its own.
  const known = [...phoneFonts, ...others].find((font) => sameName(font, value));
  return (
    <Field label="Font">
      <Select
        value={known ?? value}
        disabled={disabled}
        options={[
          { value: '', label: "The phone's own (Arial)" },
          ...(value && !known ? [{ value, label: `${value} (not on this computer)` }] : []),
          ...phoneFonts.map((font) => ({ value: font, label: font, group: 'On nearly every device' })),
          ...others.map((font) => ({ value: font, label: font, group: 'On this computer' })),
        ]}
        onChange={onChange}
        className={WHOLE_CHOICE}
      />
    </Field>
  );
};
