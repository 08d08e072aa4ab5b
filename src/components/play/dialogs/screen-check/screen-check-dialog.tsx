/*
 * Shows which screens the computer sees, where the controls and the game belong, and helps to put
 * each in its place. All facts come from one report that useScreenCheck reads, and the parts below
 * only render it. Choices and moves go through carryOut, which reads the screens again afterwards,
 * so the display follows the real outcome and not the click. Beside that runs the test, whose
 * stage decides which question, confirmation or list of fixes appears.
 */
import { CircleCheck, Laptop, Monitor, TriangleAlert } from 'lucide-react';
import type { DisplaySummary, ScreenCheckReport } from '../../../../../lib/common/shell/screens.ts';
import { Badge, Button, Dialog, Field, Select } from '../../../../ui/index.ts';
import { SCREEN_TEST_SECONDS } from '../../play-tables.ts';
import type { OpenState } from '../open-state.ts';
import { HowToFix } from './how-to-fix.tsx';
import { useScreenCheck } from './use-screen-check.ts';
import { ScreenCheckVerdict } from './verdict.tsx';

type Check = ReturnType<typeof useScreenCheck>;

const sizeOf = ({ width, height }: DisplaySummary) => `${width} × ${height}`;

/**
 * The name console is here the display that holds the host's window, and it hides the global
 * logging object inside this component. With no such display, or no venue screen, the matching
 * badge is simply left out.
 */
const Displays = ({ displays, console, display: venue }: ScreenCheckReport) => (
  <section>
    <h3 className="mb-2 font-display text-heading">What your computer can see</h3>
    <ul>
      {displays.map((display) => {
        const Picture = display.internal ? Laptop : Monitor;
        return (
          <li key={display.id} className="flex min-h-12 items-center gap-3 border-line border-b last:border-0">
            <Picture aria-hidden className="size-6 shrink-0 text-muted" />
            <span className="min-w-0 truncate font-semibold">{display.label}</span>
            <span className="flex-1 whitespace-nowrap text-muted tabular-nums">{sizeOf(display)}</span>
            {display.id === console?.id && <Badge>Tavelo Bingo is here</Badge>}
            {display.id === venue?.id && <Badge tone="good">The game goes here</Badge>}
          </li>
        );
      })}
    </ul>
  </section>
);

/**
 * Stands for no choice in the list, since the options carry text values; setVenueDisplay gets null
 * for it.
 */
const AUTOMATIC = '';

const VenueScreen = ({ report, carryOut }: { report: ScreenCheckReport; carryOut: Check['carryOut'] }) => {
  const { displays, console, chosen } = report;
  // The screen with the controls is not offered for the game.
  const candidates = displays.filter(({ id }) => id !== console?.id);
  // Hidden while there is nothing to choose. Two displays with the controls on one leave a single
  // candidate, so the list stays away; three leave two, and it appears. An earlier choice keeps it
  // visible even with one candidate, so the host can go back to Automatic.
  if (displays.length < 2 || (candidates.length < 2 && !chosen)) return null;
  // A chosen screen that is unplugged, or that now holds the controls, is missing from the
  // candidates. It is added as a disabled option, so the list can still name the current choice
  // without offering it again.
  const gone = chosen && !candidates.some(({ id }) => id === chosen.id) ? chosen : null;
  const options = [
    { value: AUTOMATIC, label: 'Automatic' },
    ...candidates.map((display) => ({ value: String(display.id), label: `${display.label} (${sizeOf(display)})` })),
    ...(gone
      ? [{ value: String(gone.id), label: `${gone.label || 'Chosen screen'} (not available)`, disabled: true }]
      : []),
  ];
  return (
    <Field label="Venue screen">
      <Select
        value={chosen ? String(chosen.id) : AUTOMATIC}
        options={options}
        onChange={(id) => carryOut(() => coreAPI.screens.setVenueDisplay(id === AUTOMATIC ? null : Number(id)))}
      />
    </Field>
  );
};

/** A window on the wrong screen, with the button that moves it. */
const Moves = ({ report, busy, carryOut }: Pick<Check, 'busy' | 'carryOut'> & { report: ScreenCheckReport }) => {
  const { verdict, laptop, display, gameWindowOpen, gameWindowDisplayId, gameWindowFullScreen } = report;
  // Needs both an open Game Window and a known venue screen. With the window on display 1 and the
  // venue on display 2, the row offers to move it.
  const elsewhere = gameWindowOpen && display && gameWindowDisplayId !== display.id;
  // Excludes the case above, so just one of the two messages shows. Both buttons make the same
  // moveGameWindow call.
  const windowed = gameWindowOpen && display && !elsewhere && !gameWindowFullScreen;
  const moveGame = () => carryOut(coreAPI.screens.moveGameWindow);
  return (
    <>
      {verdict === 'console-on-tv' && (
        <Button
          look="main"
          disabled={busy}
          onClick={() => carryOut(coreAPI.screens.moveConsole)}
          className="self-start"
        >
          Move Tavelo Bingo to {laptop?.label || 'the laptop screen'}
        </Button>
      )}
      {(elsewhere || windowed) && (
        <div className="flex items-center gap-3">
          <TriangleAlert aria-hidden className="size-6 shrink-0 text-warning-ink" />
          <p className="flex-1">
            {elsewhere
              ? 'The Game Window is open on another screen.'
              : `The Game Window is on ${display.label} but not full screen.`}
          </p>
          <Button disabled={busy} onClick={moveGame}>
            {elsewhere ? `Move it to ${display.label}` : 'Make it full screen'}
          </Button>
        </div>
      )}
    </>
  );
};

/**
 * The host is told to look for these words, so they have to match what the test card shows.
 */
const CARD_TEXT = 'This is your venue screen';

const Test = ({ report, stage, secondsLeft, test, answer }: Check & { report: ScreenCheckReport }) => {
  // With no venue screen there is nothing to test: this stage then falls through to null, and the
  // dialog shows HowToFix instead.
  if (stage === 'check' && report.display) {
    return (
      <>
        <p>
          Put a test card on {report.display.label} for {SCREEN_TEST_SECONDS} seconds, then say whether you could see
          it.
        </p>
        <Button look={report.verdict === 'console-on-tv' ? 'secondary' : 'main'} onClick={test}>
          Test the venue screen
        </Button>
      </>
    );
  }
  // The host may answer before the countdown ends; either answer stops it and closes the card.
  if (stage === 'testing') {
    return (
      <>
        <p>
          Look at your TV or projector. It should say "<b>{CARD_TEXT}</b>".{' '}
          <span className="tabular-nums">({secondsLeft})</span>
        </p>
        <Button onClick={() => answer(true)}>I can see it on the TV</Button>
        <Button onClick={() => answer(false)}>It's not on the TV</Button>
      </>
    );
  }
  // Reached when the seconds run out without an answer. Showing the card again starts a full
  // countdown.
  if (stage === 'asked') {
    return (
      <>
        <p>Did you see "{CARD_TEXT}" on the TV or projector?</p>
        <Button onClick={() => answer(true)}>I could see it on the TV</Button>
        <Button onClick={() => answer(false)}>It wasn't on the TV</Button>
        <Button look="quiet" onClick={test}>
          Show it again
        </Button>
      </>
    );
  }
  // The "fix" stage renders nothing here, because HowToFix takes over below.
  if (stage !== 'seen') return null;
  return (
    <p className="flex items-center gap-3">
      <CircleCheck aria-hidden className="size-6 shrink-0 text-good-ink" />
      Your venue screen is working. Open Game Window puts the game there.
    </p>
  );
};

/** Is the game going to the TV or the projector? */
export const ScreenCheckDialog = ({ open, onOpenChange }: OpenState) => {
  // Opening starts a reading and listens for screen changes; closing ends both the listening and a
  // test card that is still up.
  const check = useScreenCheck(open);
  const { report, stage, checkAgain } = check;
  const close = () => onOpenChange(false);
  return (
    <Dialog
      open={open}
      onClose={close}
      title="Screen Check"
      size="wide"
      footer={<Button onClick={close}>Close</Button>}
    >
      {!report && <p className="text-muted">Checking your screens…</p>}
      {report && (
        <div className="flex min-h-80 flex-col gap-5">
          <Displays {...report} />
          <ScreenCheckVerdict report={report} />
          <VenueScreen report={report} carryOut={check.carryOut} />
          <Moves {...check} report={report} />
          <div aria-live="polite" className="flex flex-wrap items-center gap-3 [&>p]:w-full">
            <Test {...check} report={report} />
          </div>
          {(stage === 'fix' || !report.display) && <HowToFix platform={report.platform} onCheckAgain={checkAgain} />}
        </div>
      )}
    </Dialog>
  );
};
