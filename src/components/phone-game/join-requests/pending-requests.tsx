/*
 * Lists the players who ask to join, each with a button to deny and one to accept. It keeps no
 * state: a press only passes the player's id and the decision to onAnswer, and the row stays until
 * the parent hands down a list without it. Only the first row's Accept has the main look, and the
 * look moves on as rows go.
 */
import type { PendingPlayer } from '../../../../lib/common/phone-game/answers.ts';
import { Button } from '../../../ui/index.ts';

/** The queue at the door. The next one moves up to where the last was, so a queue is let in with one button. */
export const PendingRequests = ({
  players,
  onAnswer,
}: {
  players: readonly PendingPlayer[];
  /**
   * True for Accept, false for Deny. A request that could not be answered may simply stay in
   * players, and its buttons still work.
   */
  onAnswer: (playerId: string, approve: boolean) => void;
}) =>
  players.length === 0 ? (
    <p className="py-16 text-center text-muted">No pending requests.</p>
  ) : (
    <ul aria-label="Join Requests">
      {players.map(({ playerId, name, cards }, place) => (
        <li
          key={playerId}
          className="flex min-h-16 flex-wrap items-center gap-x-3 gap-y-2 border-line border-b py-2 last:border-0"
        >
          <div className="min-w-0 flex-1 @max-md:flex-[1_0_100%]">
            <p className="truncate font-semibold">
              <bdi>{name}</bdi>
            </p>
            <p className="text-muted text-small">{cards} card(s) requested</p>
          </div>
          <Button
            aria-label={`Deny ${name}`}
            onClick={() => onAnswer(playerId, false)}
            className="border-danger-ink! text-danger-ink! @max-md:flex-1"
          >
            Deny
          </Button>
          <Button
            look={place === 0 ? 'main' : 'secondary'}
            aria-label={`Accept ${name}`}
            onClick={() => onAnswer(playerId, true)}
            className="w-28 @min-md:ml-4 @max-md:flex-[2]"
          >
            Accept
          </Button>
        </li>
      ))}
    </ul>
  );
