/*
 * Keeps the host's view of the players in step with the core: the requests that wait, the accepted
 * players and the totals. Events and one first read fill the queue, while the accepted players and
 * the totals are read afresh after each answer, change or update. Failed reads go to the console
 * and leave the old values; failed actions are told in a toast.
 */
import { useCallback, useEffect, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import {
  type AcceptedPlayer,
  type CardChange,
  type PendingPlayer,
  type PlayerStats,
  REQUEST_ANSWERED_MESSAGE,
} from '../../../../lib/common/phone-game/answers.ts';
import { toast } from '../../../ui/index.ts';

const fail = (title: string, description: string) => toast({ title, description, variant: 'destructive' });

const tellNotSent = (warning: string) => fail('Approved, but the cards were not sent', warning);

/** Who waits at the door and who is in, with what the host does about them. */
export const usePlayers = () => {
  const [pending, setPending] = useState<readonly PendingPlayer[]>([]);
  const [stats, setStats] = useState<PlayerStats>({ accepted: 0, denied: 0, totalCards: 0 });
  const [accepted, setAccepted] = useState<readonly AcceptedPlayer[]>([]);
  const [busyPlayer, setBusyPlayer] = useState<string | null>(null);

  // Starts both reads at once but returns only the one for the players, so carryOut waits for the
  // list and not for the totals. Because log handles a rejection, awaiting the result does not
  // throw when the read fails.
  const readAccepted = useCallback(() => {
    const log = (error: unknown) => console.error('The players could not be read:', errorMessage(error));
    coreAPI.digital.getPlayerStats().then((answer) => answer && setStats(answer), log);
    return coreAPI.digital.getPlayers().then((players) => setAccepted(players ?? []), log);
  }, []);

  const drop = useCallback(
    (playerId: string) => setPending((players) => players.filter((player) => player.playerId !== playerId)),
    [],
  );

  // Listening starts before the queue is read, so a request that comes in during the read is not
  // missed. If the same player is in both, the newer request is kept. Both callbacks are stable,
  // so renders do not subscribe again.
  useEffect(() => {
    const stops = [
      coreAPI.digital.onNewPlayerRequest((player) =>
        setPending((players) => [...players.filter(({ playerId }) => playerId !== player.playerId), player]),
      ),
      coreAPI.digital.onPlayerUpdated(({ playerId, warning }) => {
        if (warning) tellNotSent(warning);
        drop(playerId);
        readAccepted();
      }),
    ];
    coreAPI.digital.getPendingPlayers().then(
      // Requests that came in while this was on its way stand behind those that were there.
      (players) =>
        setPending((newer) => [
          ...(players ?? []).filter(({ playerId }) => !newer.some((player) => player.playerId === playerId)),
          ...newer,
        ]),
      (error) => console.error('The requests could not be read:', errorMessage(error)),
    );
    readAccepted();
    return () => {
      for (const stop of stops) stop();
    };
  }, [drop, readAccepted]);

  const answer = async (playerId: string, approve: boolean) => {
    const given = await coreAPI.digital
      .approvePlayer({ playerId, approve })
      .catch((error) => ({ error: errorMessage(error) }));
    // A request that was already answered is as good as done and leaves the queue like an approved
    // one. After any other error it stays, so the host can try again.
    if (given.error !== undefined && given.error !== REQUEST_ANSWERED_MESSAGE) {
      fail('Could not answer that request', given.error);
      return;
    }
    if ('sendFailed' in given && given.sendFailed) tellNotSent(given.warning);
    drop(playerId);
    readAccepted();
  };

  // Shared by card changes and removals. The list is read again even after a failure, and
  // busyPlayer is cleared only after that, so the buttons stay disabled until the row has its new
  // cards.
  const carryOut = async (playerId: string, change: () => Promise<{ error?: string | undefined }>) => {
    setBusyPlayer(playerId);
    const { error } = await change().catch((failure) => ({ error: errorMessage(failure) }));
    if (error) fail('Could not change that player', error);
    await readAccepted();
    setBusyPlayer(null);
  };
  const changeCards = (change: CardChange) =>
    carryOut(change.playerId, () => coreAPI.digital.changePlayerCards(change));
  const remove = (playerId: string) => carryOut(playerId, () => coreAPI.digital.removePlayer({ playerId }));

  return { pending, stats, accepted, busyPlayer, answer, changeCards, remove };
};
