/** Who took part in a game and who won it: what standings and badges count. */
import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import { storedGigDate } from '../../lib/common/venues/gig-date.ts';
import { currentOrgId, playerIdentityEnabled } from '../account/index.ts';
import { insertRow, row, run, updateRow } from '../database/index.ts';
import { currentVenueSnapshot, type VenueSnapshot } from '../game/index.ts';
import { queueSync, withPassCode } from '../sync/index.ts';

type Source = 'digital' | 'paper';

const queue = (table: 'attendance' | 'wins', id: string) =>
  queueSync(table, id, withPassCode(row<{ pass_id: string | null }>(`SELECT * FROM ${table} WHERE id = ?`, id)));

/** What every new record says of its moment. */
const stamp = ({ id, name, venue }: VenueSnapshot) => {
  const now = new Date().toISOString();
  return {
    datetime: now,
    venue_id: id,
    venue_name: name,
    gig_date: storedGigDate(now, venue),
    org_id: currentOrgId(),
    created_at: now,
  };
};

interface Attendance {
  passId: string | null;
  /** Without a game every call makes a record of its own. */
  gameHistoryId: string | null;
  cardsPlayed?: number;
  source?: Source;
  playlistName?: string | null;
  /** Leaves a record that is there as it is, taken back or not. */
  onlyIfAbsent?: boolean;
}

/** Notes that a player took part. A record that is there is only ever raised, or brought back when it was taken back. */
export const recordAttendance = ({
  passId,
  gameHistoryId,
  cardsPlayed = 1,
  source = 'digital',
  playlistName = null,
  onlyIfAbsent = false,
}: Attendance): string | null => {
  if (!passId || !playerIdentityEnabled()) return null;
  const existing = row<{ id: string; cards_played: number; voided_at: string | null }>(
    'SELECT id, cards_played, voided_at FROM attendance WHERE pass_id = ? AND game_history_id = ?',
    passId,
    gameHistoryId,
  );
  if (existing) {
    if (!onlyIfAbsent && (existing.voided_at || cardsPlayed > existing.cards_played)) {
      updateRow('attendance', existing.id, {
        cards_played: Math.max(cardsPlayed, existing.cards_played),
        voided_at: null,
      });
      queue('attendance', existing.id);
    }
    return existing.id;
  }
  const id = randomUUID();
  const snapshot = currentVenueSnapshot();
  insertRow('attendance', {
    id,
    pass_id: passId,
    game_history_id: gameHistoryId,
    ...stamp(snapshot),
    venue_code: snapshot.code,
    playlist_name: playlistName,
    source,
    cards_played: Math.max(1, cardsPlayed),
  });
  queue('attendance', id);
  return id;
};

/** How many cards a player had whom nobody counted. */
const digitalDefaultCards = (): number => {
  const setting = row<{ cards: unknown }>('SELECT digital_game_default_cards AS cards FROM game_settings LIMIT 1');
  const cards = Math.round(Number(setting?.cards));
  return Number.isFinite(cards) && cards > 0 ? cards : 2;
};

/** Whoever wins has played. */
export const ensureAttendanceForWin = (passId: string | null, gameHistoryId: string | null): string | null => {
  if (!passId || !gameHistoryId) return null;
  try {
    const cardsPlayed = digitalDefaultCards();
    return recordAttendance({ passId, gameHistoryId, cardsPlayed, source: 'paper', onlyIfAbsent: true });
  } catch (error) {
    console.error('Attendance backfill error:', errorMessage(error));
    return null;
  }
};

interface WinKey {
  gameHistoryId: string | null;
  cardNumber: number | null;
  source: Source;
  patternType: string | null;
  customPatternId: string | null;
}

/** The same card on the same pattern in the same game is the same win, however often it is checked. */
export const existingWinId = ({ gameHistoryId, cardNumber, source, patternType, customPatternId }: WinKey) =>
  row<{ id: string }>(
    `SELECT id FROM wins WHERE game_history_id = ? AND card_number = ? AND source = ? AND voided_at IS NULL
     AND ifnull(pattern_type, '') = ? AND ifnull(custom_pattern_id, '') = ?`,
    gameHistoryId,
    cardNumber,
    source,
    patternType ?? '',
    customPatternId ?? '',
  )?.id ?? null;

/** Records a win once. One that nobody had the credit for gets the Pass that is known by now. */
export const recordWin = ({ passId, ...win }: WinKey & { passId: string | null }): string | null => {
  if (!playerIdentityEnabled()) return null;
  const { gameHistoryId, cardNumber, source, patternType, customPatternId } = win;
  const existing = existingWinId(win);
  if (existing) {
    console.log(
      'Win already recorded for this card and pattern; not doubling it:',
      gameHistoryId,
      cardNumber,
      source,
      patternType,
    );
    if (passId && run('UPDATE wins SET pass_id = ? WHERE id = ? AND pass_id IS NULL', passId, existing)) {
      ensureAttendanceForWin(passId, gameHistoryId);
      queue('wins', existing);
    }
    return existing;
  }
  const id = randomUUID();
  insertRow('wins', {
    id,
    pass_id: passId,
    game_history_id: gameHistoryId,
    ...stamp(currentVenueSnapshot()),
    pattern_type: patternType || null,
    custom_pattern_id: customPatternId || null,
    card_number: cardNumber,
    source,
  });
  queue('wins', id);
  return id;
};
