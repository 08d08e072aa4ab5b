/*
 * Draws the phone side of the theme page by filling the slots of the shared ThemeEditor: list
 * decorations, star button, notes, settings and preview. State and actions come from one
 * usePhoneEditor call, and the resulting editor object is handed down to the notes, the settings,
 * the preview and the list footnote, so they work on the same open theme. Settings and preview are
 * drawn only while a theme is open, and the settings are disabled for the classic theme.
 */
import { Star } from 'lucide-react';
import { useCallback, useMemo } from 'react';
import type { ThemeListEntry } from '../../../../lib/common/themes/list.ts';
import { Badge, Button } from '../../../ui/index.ts';
import { useInstalledFonts } from '../installed-fonts.ts';
import { ThemeEditor } from '../theme-editor.tsx';
import type { EditorProps } from '../use-theme-editor.ts';
import { PhonePreview } from './phone-preview.tsx';
import { PhoneSettings } from './phone-settings.tsx';
import { type PhoneEditor, usePhoneEditor } from './use-phone-editor.ts';

/** Names that a phone's style can take. */
const PHONE_FONT = /^[\p{L}\p{N}][\p{L}\p{N} ._-]{0,79}$/u;

/**
 * The strip is decoration, hidden from screen readers. The colours share its width equally, so
 * four colours take a quarter each.
 */
const PhoneSwatch = ({ colours }: { colours: readonly string[] }) => (
  <span
    aria-hidden
    className="flex h-5 w-7 shrink-0 overflow-hidden rounded-[3px] outline outline-[rgb(128_128_128/0.45)]"
  >
    {colours.map((colour, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: each colour has its place
      <span key={place} className="flex-1" style={{ background: colour }} />
    ))}
  </span>
);

/**
 * Builds the standing hints in display order; several can show at once. The texts differ from one
 * another, which lets Notes use them as React keys.
 */
const linesFor = ({ opened, isClassic, unsaved, inPlay }: PhoneEditor): string[] => [
  ...(unsaved ? ['Unsaved changes'] : []),
  ...(inPlay && !isClassic ? ['The game running now is using this theme: saving it changes every phone at once.'] : []),
  ...(!isClassic && !opened?.stored.phone.hasDigital
    ? [
        'This theme has no look for phones yet, so phones would show the standard look. Change the settings below, or use Match the paper half, then Save.',
      ]
    : []),
  ...(isClassic
    ? ["Tavelo Classic is the phones' standard look and cannot be changed. While it is in use, nothing is sent."]
    : []),
];

/**
 * Standing hints come first, then the result of the last action. A warning gets the alert role,
 * which screen readers announce at once, while a plain result waits its turn as a status.
 */
const Notes = ({ editor }: { editor: PhoneEditor }) => (
  <>
    {linesFor(editor).map((line) => (
      <p key={line} className="text-muted text-small">
        {line}
      </p>
    ))}
    {editor.notice && (
      <p
        role={editor.notice.warn ? 'alert' : 'status'}
        className={editor.notice.warn ? 'text-warning-ink' : 'text-good-ink'}
      >
        {editor.notice.text}
      </p>
    )}
  </>
);

const MatchPaper = ({ editor: { isClassic, busy, matchPaper } }: { editor: PhoneEditor }) => (
  <span className="flex flex-col gap-2">
    <b className="text-ink">From the paper half</b>
    {isClassic ? (
      'Duplicate Tavelo Classic, or choose one of your themes, to give it a look for phones.'
    ) : (
      <>
        <Button size="compact" disabled={busy} onClick={matchPaper}>
          Match the paper half
        </Button>
        Works out this theme's phone look from its printed card. The two are separate after that.
      </>
    )}
    <span>
      The theme with the star <Star aria-hidden className="inline size-3.5 fill-accent text-accent-edge" /> is the one
      players' phones are sent, in a game on the game relay.
    </span>
  </span>
);

/**
 * Kept outside the component, like starOf, so that both keep one identity across renders.
 */
const swatchOf = ({ phoneSwatch }: ThemeListEntry) => <PhoneSwatch colours={phoneSwatch} />;
const starOf = ({ inUse }: ThemeListEntry) => (inUse ? 'Starred: the theme phones are sent' : null);

/** The phone side of the Card Themes page. */
export const PhoneThemeEditor = (props: EditorProps) => {
  const editor = usePhoneEditor(props);
  const installed = useInstalledFonts();
  const phoneFonts = editor.list?.phoneFonts;
  // Both lists may still be absent and then count as empty. Installed fonts are filtered by
  // PHONE_FONT, so "Arial" stays while a name starting with a dot, or longer than 80 characters,
  // is dropped.
  const fonts = useMemo(
    () => ({ phoneFonts: phoneFonts ?? [], installedFonts: (installed ?? []).filter((font) => PHONE_FONT.test(font)) }),
    [phoneFonts, installed],
  );
  const { list, opened, isClassic, unsaved } = editor;
  // Null when no game is feeding phones; no theme id equals it, so no row gets the live badge.
  const liveId = list?.digitalRunning ? list.inPlayId : null;
  const tagOf = useCallback(
    ({ id }: ThemeListEntry) =>
      id === liveId && (
        <span title="On phones in the game running now">
          <Badge tone="good">live</Badge>
        </span>
      ),
    [liveId],
  );
  // Undefined while nothing is open, which makes the star read as not set.
  const phone = opened?.stored.phone;
  // A theme without a phone half can be saved even with no edits, because that save is what
  // creates the half.
  return (
    <ThemeEditor
      {...props}
      editor={editor}
      column={{ swatch: swatchOf, tag: tagOf, star: starOf, footnote: <MatchPaper editor={editor} /> }}
      saveable={unsaved || !phone?.hasDigital}
      star={{
        starred: phone?.inUse ?? false,
        onStar: editor.star,
        children: phone?.inUse ? 'Starred for phones' : 'Star for phones',
      }}
      notes={<Notes editor={editor} />}
      settings={opened && <PhoneSettings theme={opened.half} editor={editor} fonts={fonts} disabled={isClassic} />}
      preview={opened && <PhonePreview theme={opened.half} editor={editor} />}
    />
  );
};
