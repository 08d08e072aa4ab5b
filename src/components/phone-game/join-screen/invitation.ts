import { createStore } from 'zustand/vanilla';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { JoinScreenGame } from '../../../../lib/common/phone-game/answers.ts';

export interface ClaimPage {
  readonly url: string;
  readonly qrDataUrl: string | null;
}

interface Look {
  readonly background: string;
  readonly playlist: string;
  readonly text: string;
  readonly logo: string | null;
}

const PLAIN: Look = { background: '#000000', playlist: '#ffffff', text: '#ffffff', logo: null };

/** Colours are stored with or without their "#". */
const colour = (stored: string | null | undefined, otherwise: string) =>
  stored ? stored.replace(/^(?=[\da-f]{6}$)/i, '#') : otherwise;

const readLook = async (): Promise<Look> => {
  const settings = await coreAPI.settings.getGame();
  const logo = settings.logo_image?.trim() ? settings.logo_image : null;
  return {
    background: colour(settings.background_color, PLAIN.background),
    playlist: colour(settings.playlist_color, PLAIN.playlist),
    text: colour(settings.text_color, PLAIN.text),
    logo: logo && (await coreAPI.system.getFileURL(logo)),
  };
};

interface Invitation {
  readonly look: Look;
  readonly game: JoinScreenGame | null;
  readonly claim: ClaimPage | null;
  /** The picture of the code to scan. */
  readonly code: string | null;
}

/**
 * What the room is invited to, once the core has said it: a game to join, or the page to claim one played on paper. To be called
 * while the page's script runs: the core says it as soon as the page has loaded, which may be before anything is drawn.
 */
export const openInvitation = () => {
  const invitation = createStore<Invitation>(() => ({ look: PLAIN, game: null, claim: null, code: null }));
  let latest = 0;
  const refresh = () => {
    latest += 1;
    const mine = latest;
    // Of two looks that are read at the same time, the later one counts.
    readLook().then(
      (look) => mine === latest && invitation.setState({ look }),
      (error) => console.error('The join screen could not read its look:', errorMessage(error)),
    );
  };
  coreAPI.settings.onGameSettingsUpdated(refresh);
  coreAPI.digital.onGameData((game) => {
    invitation.setState({ game });
    refresh();
    const address = game.joinUrl || `${game.url}/digital?code=${encodeURIComponent(game.code)}`;
    coreAPI.system.getQRDataURL(address, { width: 280 }).then(
      (code) => invitation.setState({ code }),
      (error) => console.error('The join code could not be drawn:', errorMessage(error)),
    );
  });
  coreAPI.players.onClaimPageData((claim) => {
    invitation.setState({ claim, code: claim.qrDataUrl });
    refresh();
  });
  refresh();
  return invitation;
};
