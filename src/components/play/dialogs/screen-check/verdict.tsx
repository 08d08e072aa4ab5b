/*
 * Turns a screen check report into a title and a sentence, and shows both in a card with a sign.
 * The words follow the verdict, while the sign is chosen apart from them, by whether there is a
 * display and whether the console stands on it. So a new verdict needs its words in the table and
 * a look at the test for trouble.
 */
import { CircleCheck, TriangleAlert } from 'lucide-react';
import type { ScreenCheckReport, VenueVerdict } from '../../../../../lib/common/shell/screens.ts';

const wordsFor = ({ verdict, display, console, laptop, chosen }: ScreenCheckReport): [title: string, body: string] => {
  const venue = display?.label;
  const opensThere = `The game will open on ${venue}`;
  // Every text is built on each call, whichever verdict came, so the console, laptop and chosen
  // screen are read with a fallback for null and for an empty label.
  const words: Record<VenueVerdict, [title: string, body: string]> = {
    single: [
      'No second screen detected',
      "Your computer can only see its own screen. The TV isn't connected, isn't on the right input, or is mirroring your screen.",
    ],
    mirrored: [
      'The TV shows the same as this screen',
      'The room would see your controls and the next song. Let the TV extend your screen instead of mirroring it.',
    ],
    'console-on-tv': [
      `Tavelo Bingo is open on ${console?.label || 'your TV'}`,
      `So the game would go full screen on ${laptop?.label || 'your laptop'}, over Tavelo Bingo. Move Tavelo Bingo to the laptop screen and the TV becomes the venue screen.`,
    ],
    'chosen-missing': [
      opensThere,
      `${chosen?.label || 'The screen you chose'} isn't connected, so the game uses ${venue} instead.`,
    ],
    'chosen-console': [
      opensThere,
      `The screen you chose is the one Tavelo Bingo is on, so the game uses ${venue} instead.`,
    ],
    ok: [opensThere, 'Tavelo Bingo stays on this screen with your controls.'],
  };
  // A verdict that the table does not know gets the words of "ok".
  return words[verdict] ?? words.ok;
};

/** Where the game will go, and whether that is good, in plain words. */
export const ScreenCheckVerdict = ({ report }: { report: ScreenCheckReport }) => {
  const [title, body] = wordsFor(report);
  // A chosen screen that is missing is no trouble while another display can take the game:
  // "chosen-missing" with a display keeps the check mark.
  const trouble = !report.display || report.verdict === 'console-on-tv';
  const Sign = trouble ? TriangleAlert : CircleCheck;
  return (
    <div className="flex gap-3 rounded-card border border-line bg-raised p-4">
      <Sign aria-hidden className={trouble ? 'size-6 shrink-0 text-warning-ink' : 'size-6 shrink-0 text-good-ink'} />
      <div className="min-w-0">
        <p className="font-semibold">{title}</p>
        <p className="text-muted">{body}</p>
      </div>
    </div>
  );
};
