import type { PendingPlayer } from '../../../../lib/common/phone-game/answers.ts';
import { Button } from '../../../ui/index.ts';

/** The queue at the door. The next one moves up to where the last was, so a queue is let in with one button. */
export const PendingRequests = ({
  players,
  onAnswer,
}: {
  players: readonly PendingPlayer[];
  onAnswer: (playerId: string, approve: boolean) => void;
}) =>
  players.length === 0 ? (
    <p className="py-16 text-center text-muted">No pending requests.</p>
  ) : (
    <ul aria-label="Join Requests">
      {players.map(({ playerId, name, cards }, place) => (
        <li key={playerId} className="flex h-16 items-center gap-3 border-line border-b last:border-0">
          <div className="min-w-0 flex-1">
            <p className="truncate font-semibold">
              <bdi>{name}</bdi>
            </p>
            <p className="text-muted text-small">{cards} card(s) requested</p>
          </div>
          <Button
            aria-label={`Deny ${name}`}
            onClick={() => onAnswer(playerId, false)}
            className="border-danger-ink! text-danger-ink!"
          >
            Deny
          </Button>
          <Button
            look={place === 0 ? 'main' : 'secondary'}
            aria-label={`Accept ${name}`}
            onClick={() => onAnswer(playerId, true)}
            className="ml-4 w-28"
          >
            Accept
          </Button>
        </li>
      ))}
    </ul>
  );
