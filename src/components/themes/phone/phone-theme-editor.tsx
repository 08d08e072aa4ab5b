import { Copy, Star, Trash2 } from 'lucide-react';
import { useCallback, useMemo } from 'react';
import type { ThemeListEntry } from '../../../../lib/common/themes/list.ts';
import { CLASSIC_ID } from '../../../../lib/vendor/card-theme/index.ts';
import { Badge, Button, Field, IconButton, Input } from '../../../ui/index.ts';
import type { EditorProps } from '../editor-contract.ts';
import { useInstalledFonts } from '../installed-fonts.ts';
import { StarButton } from '../star-button.tsx';
import { ThemeColumn } from '../theme-column.tsx';
import { PhonePreview } from './phone-preview.tsx';
import { PhoneSettings } from './phone-settings.tsx';
import { type PhoneEditor, usePhoneEditor } from './use-phone-editor.ts';

/** Names that a phone's style can take. */
const PHONE_FONT = /^[\p{L}\p{N}][\p{L}\p{N} ._-]{0,79}$/u;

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

const linesFor = ({ opened, locked, dirty, inPlayHere }: PhoneEditor): string[] => [
  ...(dirty ? ['Unsaved changes'] : []),
  ...(inPlayHere && !locked
    ? ['The game running now is using this theme: saving it changes every phone at once.']
    : []),
  ...(!locked && !opened?.phone.hasDigital
    ? [
        'This theme has no look for phones yet, so phones would show the standard look. Change the settings below, or use Match the paper half, then Save.',
      ]
    : []),
  ...(locked
    ? ["Tavelo Classic is the phones' standard look and cannot be changed. While it is in use, nothing is sent."]
    : []),
];

const NameRow = ({ editor }: { editor: PhoneEditor }) => {
  const { opened, locked, dirty, busy, notice } = editor;
  if (!opened) return null;
  const { id, draft, phone } = opened;
  const saveable = dirty || !phone.hasDigital;
  return (
    <div className="flex flex-col gap-3 border-line border-b pb-4">
      <Field label="Theme name">
        <Input value={draft.name} maxLength={60} disabled={locked || busy} onChange={editor.rename} />
      </Field>
      <div className="flex flex-wrap items-center gap-2">
        {locked ? (
          <Button look="main" icon={Copy} disabled={busy} onClick={() => editor.duplicate(CLASSIC_ID, 'New theme')}>
            Duplicate to edit
          </Button>
        ) : (
          <>
            <Button look={saveable ? 'main' : 'secondary'} disabled={busy || !saveable} onClick={editor.save}>
              Save
            </Button>
            <Button disabled={busy || !dirty} onClick={editor.revert}>
              Revert
            </Button>
          </>
        )}
        {!locked && (
          <>
            <IconButton
              icon={Copy}
              aria-label="Duplicate theme"
              label={dirty ? 'Save or revert your changes before duplicating' : 'Duplicate'}
              disabled={busy || dirty}
              onClick={() => editor.duplicate(id)}
            />
            <IconButton
              icon={Trash2}
              label="Delete theme"
              destructive
              disabled={busy}
              onClick={editor.remove}
              className="mx-3"
            />
          </>
        )}
        <StarButton starred={phone.inUse} disabled={busy} onStar={editor.star}>
          {phone.inUse ? 'Starred for phones' : 'Star for phones'}
        </StarButton>
      </div>
      {linesFor(editor).map((line) => (
        <p key={line} className="text-muted text-small">
          {line}
        </p>
      ))}
      {notice && (
        <p role={notice.warn ? 'alert' : 'status'} className={notice.warn ? 'text-warning-ink' : 'text-good-ink'}>
          {notice.text}
        </p>
      )}
    </div>
  );
};

const MatchPaper = ({ editor: { locked, busy, matchPaper } }: { editor: PhoneEditor }) => (
  <span className="flex flex-col gap-2">
    <b className="text-ink">From the paper half</b>
    {locked ? (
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

const swatchOf = ({ phoneSwatch }: ThemeListEntry) => <PhoneSwatch colours={phoneSwatch} />;
const starOf = ({ inUse }: ThemeListEntry) => (inUse ? 'Starred: the theme phones are sent' : null);

/** The phone side of the Card Themes page. */
export const PhoneThemeEditor = (props: EditorProps) => {
  const editor = usePhoneEditor(props);
  const installed = useInstalledFonts();
  const phoneFonts = editor.list?.phoneFonts;
  const fonts = useMemo(
    () => ({ phoneFonts: phoneFonts ?? [], installedFonts: (installed ?? []).filter((font) => PHONE_FONT.test(font)) }),
    [phoneFonts, installed],
  );
  const { list, inPlay, opened, locked, busy, loadError } = editor;
  const liveId = inPlay.digitalRunning ? inPlay.inPlayId : null;
  const tagOf = useCallback(
    ({ id }: ThemeListEntry) =>
      id === liveId && (
        <span title="On phones in the game running now">
          <Badge tone="good">live</Badge>
        </span>
      ),
    [liveId],
  );
  if (!list || !opened) {
    return (
      <div className="flex flex-col gap-3">
        <h1 className="font-display text-title">Card Themes</h1>
        {props.modeSwitch}
        {loadError && (
          <p role="alert" className="text-danger-ink">
            {loadError}
          </p>
        )}
      </div>
    );
  }
  const theme = opened.draft.digital;
  return (
    <>
      <ThemeColumn
        modeSwitch={props.modeSwitch}
        libraryButton={props.libraryButton(busy)}
        busy={busy}
        onNew={() => editor.duplicate(CLASSIC_ID, 'New theme')}
        onImport={editor.importFile}
        themes={list.themes}
        openId={opened.id}
        onOpen={editor.choose}
        swatch={swatchOf}
        tag={tagOf}
        star={starOf}
        footnote={<MatchPaper editor={editor} />}
      />
      <div className="flex min-h-0 flex-col">
        <NameRow editor={editor} />
        <div className="min-h-0 flex-1 overflow-y-auto contain-strict py-4 pr-1">
          <PhoneSettings theme={theme} editor={editor} fonts={fonts} disabled={locked || busy} />
        </div>
      </div>
      <PhonePreview theme={theme} editor={editor} />
    </>
  );
};
