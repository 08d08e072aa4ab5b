/*
 * Loads the attendance of one game and holds the host's unsaved edits to it. Each opening or
 * change of game clears everything, reads again and sorts the players once; ticks and counts then
 * change only the local list, which the dialog saves.
 */
import { useEffect, useState } from 'react';
import { errorMessage } from '../../../../../lib/common/error-message.ts';
import type { CheckOff, CheckOffPlayer } from '../../../../../lib/common/players/who-played.ts';
import { inOrder } from './check-off.ts';

type Answer = Extract<CheckOff, { success: true }>;

/**
 * Never rejects: a refusal and an exception both come back as a text, which the caller tells from
 * an answer by its type.
 */
const read = async (gameHistoryId: string): Promise<Answer | string> => {
  try {
    const answer = await coreAPI.players.listGameAttendance(gameHistoryId);
    return answer.success ? answer : answer.error || 'Could not load this game';
  } catch (error) {
    return errorMessage(error) || 'Could not load this game';
  }
};

/** The players of one game as the host ticks them, read anew each time the dialog opens. */
export const useCheckOff = (open: boolean, gameHistoryId: string | null) => {
  const [answer, setAnswer] = useState<Answer | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [players, setPlayers] = useState<readonly CheckOffPlayer[]>([]);
  const [search, setSearch] = useState('');

  useEffect(() => {
    if (!open || !gameHistoryId) return;
    // Cleared by the cleanup, so a slow answer for a closed dialog or an earlier game cannot
    // overwrite the present one.
    let current = true;
    setAnswer(null);
    setError(null);
    setPlayers([]);
    setSearch('');
    read(gameHistoryId).then((result) => {
      if (!current) return;
      if (typeof result === 'string') return setError(result);
      setAnswer(result);
      setPlayers(inOrder(result.players));
    });
    return () => {
      current = false;
    };
  }, [open, gameHistoryId]);

  const change = (id: string, changes: Partial<CheckOffPlayer>) =>
    setPlayers((known) => known.map((player) => (player.id === id ? { ...player, ...changes } : player)));

  const defaultCards = answer?.defaultCards ?? 2;
  return {
    game: answer?.game ?? null,
    defaultCards,
    error,
    players,
    search,
    /** The order is made anew only here: a row that moved at its own tick would leave another one under the mouse. */
    searchFor: (text: string) => {
      setSearch(text);
      setPlayers(inOrder);
    },
    // The default becomes a real count at the first tick, and unticking keeps it: null turns into
    // 2, and a later tick finds 2 again.
    toggle: ({ id, attending, cardsPlayed }: CheckOffPlayer) =>
      change(id, { attending: !attending, cardsPlayed: cardsPlayed ?? defaultCards }),
    // Whole cards, at least one: 2.5 becomes 3, and 0 becomes 1.
    setCards: ({ id }: CheckOffPlayer, cards: number) => change(id, { cardsPlayed: Math.max(1, Math.round(cards)) }),
  };
};
