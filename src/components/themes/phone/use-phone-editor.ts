import { useCallback, useEffect, useRef, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { OpenedTheme, PhonePictures, PreviewPlaylist, Themed } from '../../../../lib/common/themes/answers.ts';
import type { ThemeList } from '../../../../lib/common/themes/list.ts';
import { CLASSIC_ID, type DigitalHalf } from '../../../../lib/vendor/card-theme/index.ts';
import { DISCARD_QUESTION, type EditorProps } from '../editor-contract.ts';
import { makePhonePicture, PHONE_PICTURE_ROLE } from '../pictures/phone-picture.ts';
import { importTheme } from '../themes-api.ts';

export type PictureRole = keyof typeof PHONE_PICTURE_ROLE;

/** A picture that was chosen and not saved yet; null for one that the next save takes away. */
type PendingPictures = PhonePictures<{ bytes: Uint8Array; dataUrl: string } | null>;

interface Opened {
  readonly id: string;
  readonly name: string;
  readonly phone: OpenedTheme['phone'];
  readonly draft: { readonly name: string; readonly digital: DigitalHalf };
  readonly pending: PendingPictures;
}

export interface PhoneNotice {
  readonly text: string;
  readonly warn?: boolean;
}

const ROLES = Object.keys(PHONE_PICTURE_ROLE) as PictureRole[];

/** The core's name for each picture that is saved. */
const SAVED_AS = { page: 'background', card: 'cardBackground', logo: 'logo' } as const;

const webpUrl = (bytes: Uint8Array) => `data:image/webp;base64,${bytes.toBase64()}`;

const pendingPicture = async (bytes: Uint8Array, role: PictureRole) => {
  const made = await makePhonePicture(bytes, PHONE_PICTURE_ROLE[role]);
  return { bytes: made, dataUrl: webpUrl(made) };
};

type Answer = { success: boolean; message?: string | undefined; cancelled?: boolean | undefined };

/** The open theme of the phone side, and all that the host does with it. */
export const usePhoneEditor = ({ themeId, onThemeChange, onDirtyChange }: EditorProps) => {
  const [list, setList] = useState<ThemeList | null>(null);
  const [inPlay, setInPlay] = useState({ inPlayId: CLASSIC_ID, digitalRunning: false });
  const [opened, setOpened] = useState<Opened | null>(null);
  const [playlists, setPlaylists] = useState<readonly PreviewPlaylist[]>([]);
  const [cardLogo, setCardLogo] = useState<string | null>(null);
  const [notice, setNotice] = useState<PhoneNotice | null>(null);
  const [loadError, setLoadError] = useState<string | null>(null);
  const [busy, setBusy] = useState(false);
  const running = useRef(false);

  const locked = !opened || opened.id === CLASSIC_ID;
  const dirty =
    opened !== null &&
    (opened.draft.name !== opened.name ||
      Object.keys(opened.pending).length > 0 ||
      JSON.stringify(opened.draft.digital) !== JSON.stringify(opened.phone.digital));
  const inPlayHere = inPlay.digitalRunning && inPlay.inPlayId === opened?.id;

  useEffect(() => onDirtyChange(dirty), [dirty, onDirtyChange]);
  useEffect(() => () => onDirtyChange(false), [onDirtyChange]);

  const readList = useCallback(async () => {
    const answer = await coreAPI.themes.list();
    if (!answer.success) return null;
    setList(answer);
    setInPlay(answer);
    return answer;
  }, []);

  const open = useCallback(
    async (id: string): Promise<void> => {
      const answer: Themed<OpenedTheme> = await coreAPI.themes.get(id);
      if (!answer.success) return id === CLASSIC_ID ? undefined : open(CLASSIC_ID);
      const { theme, phone } = answer;
      setInPlay(answer);
      const draft = { name: theme.name, digital: phone.digital };
      setOpened({ id: theme.id, name: theme.name, phone, draft, pending: {} });
      onThemeChange(theme.id);
    },
    [onThemeChange],
  );

  const first = useRef(themeId);
  useEffect(() => {
    const load = async () => {
      const answer = await readList();
      if (!answer) return setLoadError('The card themes could not be loaded. Restart Tavelo Bingo and try again.');
      const wanted = first.current;
      await open(wanted && answer.themes.some(({ id }) => id === wanted) ? wanted : answer.activeDigitalId);
      coreAPI.themes.previewPlaylists().then(setPlaylists, () => {});
      coreAPI.themes.cardLogo().then(setCardLogo, () => {});
    };
    load().catch((error) => setLoadError(`The card themes could not be loaded: ${errorMessage(error)}`));
  }, [open, readList]);

  const warn = (text: string) => setNotice({ text, warn: true });

  /** One action at a time; a second press while it runs is none. */
  const act = async (work: () => Promise<void>) => {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    setNotice(null);
    try {
      await work();
    } catch (error) {
      warn(errorMessage(error) || 'Something went wrong.');
    } finally {
      running.current = false;
      setBusy(false);
    }
  };
  /** True for a success. What the host called off needs no word. */
  const succeeded = <Given extends Answer>(
    answer: Given,
    otherwise: string,
  ): answer is Extract<Given, { success: true }> => {
    if (!answer.success && !answer.cancelled) warn(answer.message || otherwise);
    return answer.success;
  };
  const mayDiscard = () => !dirty || window.confirm(DISCARD_QUESTION);

  const choose = (id: string) => {
    if (id !== opened?.id && mayDiscard()) act(() => open(id));
  };

  const duplicate = (id: string, name?: string) =>
    act(async () => {
      if (!mayDiscard()) return;
      const answer = await coreAPI.themes.duplicate({ id, ...(name !== undefined && { name }) });
      if (!succeeded(answer, 'The theme could not be created.')) return;
      await readList();
      await open(answer.theme.id);
    });

  const importFile = () =>
    act(async () => {
      if (!mayDiscard()) return;
      const answer = await importTheme();
      if (!succeeded(answer, 'The theme file could not be read.') || !('theme' in answer)) return;
      const { theme, problems } = answer;
      await readList();
      await open(theme.id);
      const left = problems.length
        ? ` Some settings in the file could not be used and were left at the standard look: ${problems.join(', ')}.`
        : '';
      setNotice({ text: `Imported "${theme.name}".${left}`, warn: left !== '' });
    });

  const saveDraft = async ({ id, draft, pending }: Opened) => {
    const pictures = Object.fromEntries(
      ROLES.filter((role) => role in pending).map((role) => [role, pending[role]?.bytes ?? null]),
    );
    const answer = await coreAPI.themes.saveDigital({
      id,
      ...draft,
      ...(Object.keys(pictures).length > 0 && { pictures }),
    });
    return succeeded(answer, 'The theme could not be saved.') ? answer : null;
  };

  const save = () =>
    act(async () => {
      const answer = opened && (await saveDraft(opened));
      if (!answer) return;
      await readList();
      await open(opened.id);
      const seen = answer.digitalRunning && answer.inPlayId === opened.id;
      setNotice({ text: seen ? 'Saved. Phones in the game have it now.' : 'Saved.' });
    });

  const revert = () =>
    setOpened((now) => now && { ...now, draft: { name: now.name, digital: now.phone.digital }, pending: {} });

  const remove = () =>
    act(async () => {
      if (!opened) return;
      const question = [
        `Delete the theme "${opened.name}"? Its printed card look is deleted too. This cannot be undone.`,
        ...(inPlayHere
          ? ['The game running now is using this theme: its phones will go back to the standard look at once.']
          : []),
      ];
      if (!window.confirm(question.join('\n\n'))) return;
      if (!succeeded(await coreAPI.themes.remove(opened.id), 'The theme could not be deleted.')) return;
      await open((await readList())?.activeDigitalId ?? CLASSIC_ID);
    });

  const star = () =>
    act(async () => {
      if (!opened) return;
      const { id, phone } = opened;
      if (dirty && phone.hasDigital) return warn('Save your changes first, so phones get the theme as you see it.');
      // Until its phone half is saved, phones would be sent none.
      if (id !== CLASSIC_ID && !phone.hasDigital && !(await saveDraft(opened))) return;
      if (!succeeded(await coreAPI.themes.setActive(id), 'The theme could not be put into use.')) return;
      await readList();
      await open(id);
    });

  const setPending = (change: (pending: PendingPictures, phone: OpenedTheme['phone']) => PendingPictures) =>
    setOpened((now) => now && { ...now, pending: change(now.pending, now.phone) });

  const pickPicture = (role: PictureRole) =>
    act(async () => {
      const picked = await coreAPI.themes.pickPhonePicture();
      if (!succeeded(picked, 'The picture could not be read.')) return;
      const made = await pendingPicture(picked.picture, role);
      setPending((pending) => ({ ...pending, [role]: made }));
    });

  const removePicture = (role: PictureRole) =>
    setPending(({ [role]: _dropped, ...rest }, phone) => (phone[SAVED_AS[role]] ? { ...rest, [role]: null } : rest));

  const matchPaper = () =>
    act(async () => {
      if (!opened) return;
      const what =
        opened.phone.hasDigital || dirty
          ? "This replaces the phone colours and pictures shown here with ones worked out from this theme's printed card."
          : "This sets the phone colours and pictures from this theme's printed card.";
      const calm = 'Nothing is saved until you press Save, and the printed card is not changed.';
      if (!window.confirm(`${what}\n\n${calm}`)) return;
      const answer = await coreAPI.themes.matchPaper(opened.id);
      if (!succeeded(answer, 'The paper half could not be read.')) return;
      const pending: PendingPictures = {};
      let trouble = '';
      for (const role of ROLES) {
        const bytes = answer.pictures[role];
        if (bytes) {
          try {
            pending[role] = await pendingPicture(bytes, role);
          } catch (error) {
            trouble = ` A picture from the printed card could not be used, so that one was left as it is: ${errorMessage(error) || 'it could not be read.'}`;
          }
        } else if (opened.phone[SAVED_AS[role]]) pending[role] = null;
      }
      setOpened((now) => now && { ...now, draft: { ...now.draft, digital: answer.digital }, pending });
      setNotice({ text: `Matched to the paper half. Press Save to keep it.${trouble}`, warn: trouble !== '' });
    });

  const rename = (name: string) => setOpened((now) => now && { ...now, draft: { ...now.draft, name } });

  const change = useCallback(<Part extends keyof DigitalHalf>(part: Part, values: Partial<DigitalHalf[Part]>) => {
    setNotice(null);
    setOpened((now) => {
      if (!now) return now;
      const { digital } = now.draft;
      return { ...now, draft: { ...now.draft, digital: { ...digital, [part]: { ...digital[part], ...values } } } };
    });
  }, []);

  /** The picture of a role as it would be saved. */
  const shownPicture = (role: PictureRole): string | null => {
    if (!opened) return null;
    const { pending, phone } = opened;
    return role in pending ? (pending[role]?.dataUrl ?? null) : (phone[SAVED_AS[role]]?.dataUrl ?? null);
  };

  return {
    list,
    inPlay,
    opened,
    locked,
    dirty,
    inPlayHere,
    busy,
    notice,
    loadError,
    playlists,
    cardLogo,
    shownPicture,
    choose,
    duplicate,
    importFile,
    save,
    revert,
    remove,
    star,
    pickPicture,
    removePicture,
    matchPaper,
    rename,
    change,
  };
};

export type PhoneEditor = ReturnType<typeof usePhoneEditor>;
