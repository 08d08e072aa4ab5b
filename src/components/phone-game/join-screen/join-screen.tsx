import { useEffect, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { JoinScreenGame } from '../../../../lib/common/phone-game/answers.ts';
import './join-screen.css';

interface ClaimPage {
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

/** What the room is shown, once the core has said it: a game to join, or the page to claim one played on paper. */
const useJoinScreen = () => {
  const [look, setLook] = useState(PLAIN);
  const [game, setGame] = useState<JoinScreenGame | null>(null);
  const [claim, setClaim] = useState<ClaimPage | null>(null);
  const [code, setCode] = useState<string | null>(null);

  useEffect(() => {
    let latest = 0;
    const refresh = () => {
      latest += 1;
      const mine = latest;
      // Of two looks that are read at the same time, the later one counts.
      readLook().then(
        (read) => mine === latest && setLook(read),
        (error) => console.error('The join screen could not read its look:', errorMessage(error)),
      );
    };
    const stops = [
      coreAPI.settings.onGameSettingsUpdated(refresh),
      coreAPI.digital.onGameData((data) => {
        setGame(data);
        refresh();
        const address = data.joinUrl || `${data.url}/digital?code=${encodeURIComponent(data.code)}`;
        coreAPI.system
          .getQRDataURL(address, { width: 280 })
          .then(setCode, (error) => console.error('The join code could not be drawn:', errorMessage(error)));
      }),
      coreAPI.players.onClaimPageData((page) => {
        setClaim(page);
        setCode(page.qrDataUrl);
        refresh();
      }),
    ];
    refresh();
    return () => {
      for (const stop of stops) stop();
    };
  }, []);

  return { look, game, claim, code };
};

const wordsFor = (game: JoinScreenGame | null, claim: ClaimPage | null) => {
  if (claim) {
    return {
      headline: 'Playing On Paper?',
      title: 'Get Your Player Pass',
      caption: 'Scan to create your Player Pass or sign in, then claim this game',
    };
  }
  const title = game?.playlistName || 'Music Bingo';
  return game?.passesEnabled
    ? {
        headline: 'Phone Or Paper - Scan To Play',
        title,
        caption: 'Scan to join on your phone, or to claim this game on paper',
        paper: 'Paper players: scan to keep your games, wins and points',
      }
    : { headline: 'Play On Your Phone!', title, caption: 'Scan the QR code to join the game' };
};

/** The screen that the room looks at while players join. */
export const JoinScreen = () => {
  const { look, game, claim, code } = useJoinScreen();
  const { headline, title, caption, paper } = wordsFor(game, claim);
  return (
    <main className="join-screen" style={{ background: look.background, color: look.text }}>
      {look.logo && <img className="logo" src={look.logo} alt="" />}
      <p className="line">{headline}</p>
      <h1 className="title" style={{ color: look.playlist }}>
        {title}
      </h1>
      {!claim && (
        <p className="line">
          Game Code:{' '}
          <span className="game-code" style={{ color: look.playlist }}>
            {game?.code ?? '----'}
          </span>
        </p>
      )}
      {code && <img className="qr-code" src={code} alt="QR code" />}
      <p className="line">{caption}</p>
      {paper && <p className="paper">{paper}</p>}
      {claim && <p className="address">{claim.url}</p>}
    </main>
  );
};
