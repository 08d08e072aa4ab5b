/** "Close to bingo": tells the host, and nobody else, which cards have won or lack one square. */
import { type ClaimRow, type IndicatorRows, indicatorInputs } from '../../lib/close-to-bingo/inputs.ts';
import { createTracker, type DeckCard } from '../../lib/close-to-bingo/near-wins.ts';
import { indicatorSummary, neededSongIds, withCurrentSongs } from '../../lib/close-to-bingo/summary.ts';
import type { CardGrid } from '../../lib/common/cards/grid.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { BingoIndicatorSummary } from '../../lib/common/game/close-to-bingo.ts';
import type { ConfirmedWin } from '../../lib/common/players/wins.ts';
import { currentSongTexts } from '../cards/index.ts';
import { row, rows } from '../database/index.ts';
import { onceATurn } from '../events.ts';
import { currentDigitalGame, currentGameHistoryId, gameSettings } from '../game/index.ts';
import { readPatternRule, roundFirstSongAt, roundWins } from '../play/index.ts';
import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';

/**
 * Two trackers over the same cards, because phones follow the song list of the phone game and
 * paper that of the round. The size is taken from the first card and is null for an empty deck.
 */
const countDeck = (key: string, cards: readonly DeckCard[]) => ({
  key,
  gridSize: cards[0]?.grid.length ?? null,
  onPhones: createTracker(cards),
  onPaper: createTracker(cards),
});

/**
 * A real key contains separators, so it never equals this empty one and the first call reads the
 * cards.
 */
let deck = countDeck('', []);

/** A damaged card is left out: its check tells the host. */
const readCards = (playlistId: string): DeckCard[] =>
  rows<{ cardNumber: number; grid: string }>(
    'SELECT cardNumber, grid FROM cards WHERE playlistId = ? ORDER BY cardNumber',
    playlistId,
  ).flatMap(({ cardNumber, grid }) => {
    // Caught card by card, so that one broken grid does not cost the rest of the deck.
    try {
      const parsed: CardGrid = JSON.parse(grid);
      // Valid JSON can still be something other than rows, such as null or an object; that card is
      // left out too.
      return Array.isArray(parsed) ? [{ cardNumber, grid: parsed }] : [];
    } catch {
      return [];
    }
  });

/** Reading a deck takes longer than a song may wait, so it is read again only when it is another one. */
const currentDeck = (playlistId: string, cardsGeneratedAt: string | null) => {
  const stored = row<{ count: number; newest: number | null }>(
    'SELECT count(*) AS count, max(rowid) AS newest FROM cards WHERE playlistId = ?',
    playlistId,
  );
  // Count and newest rowid reveal cards added or removed while the date stays the same:
  // 'hits|2026-01-02|4|4' becomes 'hits|2026-01-02|3|3' once the last of four is deleted. A grid
  // rewritten in place changes neither, so the date has to change with it.
  const key = [playlistId, cardsGeneratedAt ?? '', stored?.count, stored?.newest ?? 0].join('|');
  if (deck.key !== key) deck = countDeck(key, readCards(playlistId));
  return deck;
};

const phoneGameRows = (): Pick<IndicatorRows, 'phoneGame' | 'players' | 'calls'> => {
  const phoneGame = currentDigitalGame;
  if (!phoneGame) return { phoneGame, players: [], calls: [] };
  return {
    phoneGame,
    players: rows('SELECT id, name, status, issuedCards FROM players WHERE gameId = ? ORDER BY rowid', phoneGame.id),
    calls: rows('SELECT playerId, cardNumber FROM bingo_calls WHERE gameId = ?', phoneGame.id),
  };
};

const playerRecords = (): Pick<IndicatorRows, 'claims' | 'wins'> => {
  const game = currentGameHistoryId();
  // Before there is a game in the history, no claim can belong to it, but wins noted in memory
  // still count.
  if (!game) return { claims: [], wins: roundWins() };
  // Released claims are read as well, since an unbroken chain of claims decides whether a card was
  // taken late. The left join keeps a claim whose pass is missing, with null as its name.
  const claims = rows<ClaimRow>(
    `SELECT claim.pass_id, claim.card_number, claim.claimed_at, claim.released_at, pass.display_name AS name
     FROM paper_card_claims AS claim LEFT JOIN player_passes AS pass ON pass.id = claim.pass_id
     WHERE claim.game_history_id = ?`,
    game,
  );
  // A voided win no longer confirms its card.
  const wins = rows<ConfirmedWin>(
    `SELECT card_number AS cardNumber, pattern_type AS patternType, custom_pattern_id AS customPatternId, source
     FROM wins WHERE game_history_id = ? AND voided_at IS NULL`,
    game,
  );
  return { claims, wins: [...wins, ...roundWins()] };
};

/** How the cards stand now; null while no playlist is loaded. */
export const readBingoIndicator = (): BingoIndicatorSummary | null => {
  const settings = gameSettings();
  const playlistId = settings.current_playlist_id;
  if (!playlistId) return null;
  const playlist = row<{ cardsGeneratedAt: string | null; pdfExportedAt: string | null }>(
    'SELECT cardsGeneratedAt, pdfExportedAt FROM playlists WHERE id = ?',
    playlistId,
  );
  const { gridSize, onPhones, onPaper } = currentDeck(playlistId, playlist?.cardsGeneratedAt ?? null);
  // The inputs decide which songs count for phones and which for the round; the trackers below
  // must get those lists, not the raw rows.
  const inputs = indicatorInputs({
    settings,
    pattern: readPatternRule(),
    playlist,
    gridSize,
    played: rows<{ videoId: string }>('SELECT videoId FROM played_videos ORDER BY rowid').map(({ videoId }) => videoId),
    ...phoneGameRows(),
    ...playerRecords(),
    firstSongAt: roundFirstSongAt(),
  });
  const summary = indicatorSummary(
    inputs,
    onPhones(inputs.pattern, inputs.phonePlayed),
    onPaper(inputs.pattern, inputs.roundPlayed),
  );
  // Song texts come last, because only the finished summary tells which few songs are needed.
  return withCurrentSongs(summary, currentSongTexts(neededSongIds(summary)));
};

let latest: BingoIndicatorSummary | null = null;
/**
 * The JSON of the last summary pushed. Undefined equals no JSON text, not even 'null', so the
 * first run pushes even when no playlist is loaded.
 */
let pushedText: string | undefined;

const update = () => {
  // If reading fails, the last good summary stays in place and the next touch tries again.
  try {
    latest = readBingoIndicator();
    const text = JSON.stringify(latest);
    if (text === pushedText) return;
    pushedText = text;
    push(mainWindow(), 'bingo-indicator-changed', latest);
  } catch (error) {
    console.error('Bingo indicator: could not update:', errorMessage(error));
  }
};

/** Works it out anew on the next turn, and tells the console when it is another. */
export const touchBingoIndicator = onceATurn(update);

/** For a panel that opens: what is known at once, without reading anything. The next run tells it in any case. */
export const latestBingoIndicator = (): BingoIndicatorSummary | null => {
  // Makes the coming run push even an unchanged summary. That matters because the value returned
  // here may be older than the latest change.
  pushedText = undefined;
  touchBingoIndicator();
  return latest;
};
