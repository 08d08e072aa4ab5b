/** Offers to put a window where it belongs. One stays until the host takes it up, closes it, or has no use for it any more. */
import type { ScreenCheckReport } from '../../../../lib/common/shell/screens.ts';
import { dismissToast, toast } from '../../../ui/index.ts';

const OFFER = { id: 'move-offer', stays: true };

export const withdrawOffer = () => dismissToast(OFFER.id);

/** The room has a screen that does not show the game. */
export const offerScreen = ({ label }: { label: string }) =>
  toast({
    ...OFFER,
    title: 'A second screen was connected',
    description: `Move the Game Window to ${label}?`,
    action: {
      label: 'Move',
      spoken: `Move the Game Window to ${label}`,
      onClick: () => coreAPI.screens.moveGameWindow(),
    },
  });

/** The game would open on the laptop when the console itself stands on the venue's screen. */
export const offerToMoveConsole = async () => {
  const report = await coreAPI.screens.check().catch(() => null);
  if (report?.verdict !== 'console-on-tv') return;
  const laptop = report.laptop?.label ?? 'your laptop';
  toast({
    ...OFFER,
    title: `Tavelo Bingo is on ${report.console?.label ?? 'your TV'}`,
    description: `So the game will open on ${laptop}. Move Tavelo Bingo to ${laptop} and the TV gets the game.`,
    action: {
      label: 'Move',
      spoken: `Move Tavelo Bingo to ${laptop}`,
      onClick: async () => {
        await coreAPI.screens.moveConsole();
        await coreAPI.screens.moveGameWindow();
      },
    },
  });
};

/** The host may have moved the window in another way, or pulled the cable again. */
export const reviewOffer = ({ verdict, display, gameWindowOpen, gameWindowDisplayId }: ScreenCheckReport) => {
  const isInPlace = verdict !== 'console-on-tv' && gameWindowDisplayId === display?.id;
  if (!gameWindowOpen || !display || isInPlace) withdrawOffer();
};
