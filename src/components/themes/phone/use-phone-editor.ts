/*
 * Holds the phone side's state and actions on top of the shared useThemeEditor. Edits and chosen
 * pictures stay pending in the open theme until saveDraft sends them to the core; save and star
 * both go through it. Actions that wait on the core run inside act, and answers pass through
 * succeeded before they are used. Pending pictures have three states per role: no key means
 * unchanged, null means remove on save, and an object means a new picture.
 */
import { useEffect, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { PhonePictures } from '../../../../lib/common/themes/answers.ts';
import { CLASSIC_ID, type DigitalHalf } from '../../../../lib/vendor/card-theme/index.ts';
import { makePhonePicture, PHONE_PICTURE_ROLE } from '../pictures/phone-picture.ts';
import { useDialogs } from '../questions.tsx';
import { type EditorProps, type Notice, type Opened, type Side, useThemeEditor } from '../use-theme-editor.ts';

export type PictureRole = keyof typeof PHONE_PICTURE_ROLE;

/** A picture that was chosen and not saved yet; null for one that the next save takes away. */
type PendingPictures = PhonePictures<{ bytes: Uint8Array; dataUrl: string } | null>;

const ROLES = Object.keys(PHONE_PICTURE_ROLE) as PictureRole[];
/** The core's name for each picture that is saved. */
const SAVED_AS = { page: 'background', card: 'cardBackground', logo: 'logo' } as const;

const PHONE: Side<DigitalHalf> = {
  halfOf: ({ phone }) => phone.digital,
  firstOf: ({ activeDigitalId }) => activeDigitalId,
  deletedToo: 'Its printed card look is deleted too.',
  // Any skipped setting turns the import notice into a warning; an empty list gives the plain
  // "Imported" text.
  imported: (name, problems) => {
    const left = problems.length
      ? ` Some settings in the file could not be used and were left at the standard look: ${problems.join(', ')}.`
      : '';
    return { text: `Imported "${name}".${left}`, warn: left !== '' };
  },
};

/**
 * The type is fixed in the URL, so the bytes passed in must already be WebP.
 */
const webpUrl = (bytes: Uint8Array) => `data:image/webp;base64,${bytes.toBase64()}`;

const pendingPicture = async (bytes: Uint8Array, role: PictureRole) => {
  const made = await makePhonePicture(bytes, PHONE_PICTURE_ROLE[role]);
  return { bytes: made, dataUrl: webpUrl(made) };
};

/** The open theme of the phone side, and what the host does with it there alone. */
export const usePhoneEditor = (props: EditorProps) => {
  const { confirm } = useDialogs();
  const [notice, setNotice] = useState<Notice | null>(null);
  const [cardLogo, setCardLogo] = useState<string | null>(null);
  // The shared editor writes to the same notice as the actions below, so one message shows at a
  // time.
  const editor = useThemeEditor<DigitalHalf, PendingPictures>(props, PHONE, setNotice);
  const { opened, unsaved, act, succeeded, show, edit } = editor;

  useEffect(() => {
    // A failed read is ignored on purpose: the logo stays null and the editor works without it.
    coreAPI.themes.cardLogo().then(setCardLogo, () => {});
  }, []);

  const saveDraft = async ({ id, name, half, pictures: pending }: Opened<DigitalHalf, PendingPictures>) => {
    // Only roles with a key in pending are sent, and null is passed on as a removal. With { logo:
    // null } the core gets just that entry; with no pending pictures the whole field is left out.
    const pictures = Object.fromEntries(
      ROLES.filter((role) => role in pending).map((role) => [role, pending[role]?.bytes ?? null]),
    );
    const answer = await coreAPI.themes.saveDigital({
      id,
      name,
      digital: half,
      ...(Object.keys(pictures).length > 0 && { pictures }),
    });
    return succeeded(answer, 'The theme could not be saved.') ? answer : null;
  };

  const save = () =>
    act(async () => {
      // Stops without a notice of its own when nothing is open or when saveDraft returned null,
      // since succeeded has already dealt with the failure.
      const answer = opened && (await saveDraft(opened));
      if (!answer) return;
      await show(opened.id);
      const seen = answer.digitalRunning && answer.inPlayId === opened.id;
      setNotice({ text: seen ? 'Saved. Phones in the game have it now.' : 'Saved.' });
    });

  const star = () =>
    act(async () => {
      if (!opened) return;
      const { id, stored } = opened;
      const { hasDigital } = stored.phone;
      // Only a theme that already has a phone half stops here. One without a half goes on and is
      // saved first, unsaved edits included.
      if (unsaved && hasDigital) {
        return setNotice({ text: 'Save your changes first, so phones get the theme as you see it.', warn: true });
      }
      // Until its phone half is saved, phones would be sent none.
      if (id !== CLASSIC_ID && !hasDigital && !(await saveDraft(opened))) return;
      if (succeeded(await coreAPI.themes.setActive(id), 'The theme could not be put into use.')) await show(id);
    });

  const pickPicture = (role: PictureRole) =>
    act(async () => {
      const picked = await coreAPI.themes.pickPhonePicture();
      if (!succeeded(picked, 'The picture could not be read.')) return;
      // A picture that cannot be prepared throws here, before edit runs, so the pending pictures
      // stay as they were.
      const made = await pendingPicture(picked.picture, role);
      edit(({ pictures }) => ({ pictures: { ...pictures, [role]: made } }));
    });

  // Drops the pending entry, then marks the role null only if a saved picture exists. Removing a
  // logo that was chosen but never saved just forgets it, and the next save sends nothing for it.
  const removePicture = (role: PictureRole) =>
    edit(({ pictures: { [role]: _dropped, ...rest }, stored }) => ({
      pictures: stored.phone[SAVED_AS[role]] ? { ...rest, [role]: null } : rest,
    }));

  const matchPaper = () =>
    act(async () => {
      if (!opened) return;
      const { phone } = opened.stored;
      const what =
        phone.hasDigital || unsaved
          ? "This replaces the phone colours and pictures shown here with ones worked out from this theme's printed card."
          : "This sets the phone colours and pictures from this theme's printed card.";
      const calm = 'Nothing is saved until you press Save, and the printed card is not changed.';
      if (!(await confirm(`${what}\n\n${calm}`))) return;
      const answer = await coreAPI.themes.matchPaper(opened.id);
      if (!succeeded(answer, 'The paper half could not be read.')) return;
      // Starts empty and replaces the earlier pending pictures. A role that fails below gets no
      // key and so falls back to its saved picture.
      const pictures: PendingPictures = {};
      let trouble = '';
      for (const role of ROLES) {
        const bytes = answer.pictures[role];
        if (bytes) {
          try {
            pictures[role] = await pendingPicture(bytes, role);
          } catch (error) {
            // One bad picture does not stop the match: the colours and the other pictures are
            // still applied, and the notice becomes a warning.
            trouble = ` A picture from the printed card could not be used, so that one was left as it is: ${errorMessage(error) || 'it could not be read.'}`;
          }
        } else if (phone[SAVED_AS[role]]) pictures[role] = null;
      }
      edit(() => ({ half: answer.digital, pictures }));
      setNotice({ text: `Matched to the paper half. Press Save to keep it.${trouble}`, warn: trouble !== '' });
    });

  /** The picture of a role as it would be saved. */
  const shownPicture = (role: PictureRole): string | null => {
    if (!opened) return null;
    const { pictures, stored } = opened;
    // Tests for the key, not the value: a pending null must show no picture instead of falling
    // through to the saved one.
    return role in pictures ? (pictures[role]?.dataUrl ?? null) : (stored.phone[SAVED_AS[role]]?.dataUrl ?? null);
  };

  // The spread comes first, so the names after it win over any the shared editor also has.
  return { ...editor, notice, cardLogo, shownPicture, save, star, pickPicture, removePicture, matchPaper };
};

export type PhoneEditor = ReturnType<typeof usePhoneEditor>;
