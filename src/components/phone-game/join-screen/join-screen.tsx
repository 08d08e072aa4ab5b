/*
 * Shows the room how to join, drawn wholly from the invitation store. Each change there, whether a
 * game, a claim page, a drawn code or new colours, renders the screen again, and parts that have
 * not arrived yet are left out or filled with a placeholder.
 */
import { useStore } from 'zustand';
import type { JoinScreenGame } from '../../../../lib/common/phone-game/answers.ts';
import type { ClaimPage, openInvitation } from './invitation.ts';
import './join-screen.css';

/**
 * A claim page goes before a game, since the store keeps the game when a claim arrives. Only a
 * game with passes gets a paper line; in the other cases paper is undefined and its paragraph is
 * not drawn.
 */
const wordsFor = (game: JoinScreenGame | null, claim: ClaimPage | null) => {
  if (claim) {
    return {
      headline: 'Playing On Paper?',
      title: 'Get Your Player Pass',
      caption: 'Scan to create your Player Pass or sign in, then claim this game',
    };
  }
  // Also used before any game has arrived: the screen then reads "Music Bingo" with ---- as its
  // code.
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
export const JoinScreen = ({ invitation }: { invitation: ReturnType<typeof openInvitation> }) => {
  const { look, game, claim, code } = useStore(invitation);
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
