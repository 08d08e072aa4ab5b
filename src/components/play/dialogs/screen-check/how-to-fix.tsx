/*
 * Lists what to do when the game does not reach the venue screen, with the middle steps chosen by
 * operating system. The cable check comes first and the return to Screen Check last, for every
 * system. The buttons open the system's display settings, run the caller's check again or open the
 * help article.
 */
import { Button } from '../../../../ui/index.ts';
import { SCREEN_HELP_ARTICLE } from '../../play-tables.ts';

/**
 * A bare fragment of list items, as are the other two sets, because they land inside the numbered
 * list of HowToFix and its numbers must run on. Here they become steps 2 to 4, and the closing
 * step is 5.
 */
const MacSteps = () => (
  <>
    <li>
      Open <b>System Settings → Displays</b>. Your TV should be listed. If it isn't, unplug the cable and plug it in
      again; if it still isn't, restart the Mac with the TV on.
    </li>
    <li>
      Click the TV and set <b>Use as</b> to <b>Extended display</b>, not mirroring.
    </li>
    <li>
      Click the built-in display and set <b>Use as</b> to <b>Main display</b>.
    </li>
  </>
);

const WindowsSteps = () => (
  <>
    <li>
      Press <b>Windows key + P</b> and choose <b>Extend</b> (Duplicate shows your controls to the room).
    </li>
    <li>
      Open <b>Settings → System → Display</b>, click the laptop's screen and tick <b>Make this my main display</b>.
    </li>
  </>
);

const LinuxSteps = () => (
  <>
    <li>In your system's display settings, let the TV extend the laptop's screen instead of mirroring it.</li>
    <li>Make the laptop's screen the primary one there.</li>
  </>
);

/**
 * The keys are Node's platform names; win32 also covers 64-bit Windows. Being listed here also
 * brings the Open Display Settings button, so a new entry needs openDisplaySettings to work on
 * that system.
 */
const STEPS: Readonly<Record<string, typeof LinuxSteps>> = { darwin: MacSteps, win32: WindowsSteps };

export const HowToFix = ({ platform, onCheckAgain }: { platform: string; onCheckAgain: () => void }) => {
  // Any platform without an entry gets the Linux steps. The capital letter matters: JSX takes a
  // lowercase name for an HTML tag.
  const Steps = STEPS[platform] ?? LinuxSteps;
  return (
    <section className="flex flex-col gap-4">
      <h3 className="font-display text-heading">How to fix it</h3>
      <ol className="flex list-decimal flex-col gap-2 pl-6">
        <li>
          Check the TV or projector is on, and switched to the input your cable is in (HDMI 1, HDMI 2…). Push the cable
          and any adapter fully in at both ends.
        </li>
        <Steps />
        <li>
          Come back here and press <b>Check again</b>, then <b>Test the venue screen</b>.
        </li>
      </ol>
      <div className="flex flex-wrap gap-3">
        {/* Each Linux desktop has settings of its own. */}
        {platform in STEPS && (
          <Button onClick={() => coreAPI.screens.openDisplaySettings()}>Open Display Settings</Button>
        )}
        <Button onClick={onCheckAgain}>Check again</Button>
        <Button look="quiet" onClick={() => coreAPI.system.openExternal(SCREEN_HELP_ARTICLE)}>
          Still stuck? Read the help article
        </Button>
      </div>
    </section>
  );
};
