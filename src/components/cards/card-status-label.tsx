import { X } from 'lucide-react';
import { type CardStatus, cardStatus, type DeckState } from '../../../lib/common/library/card-status.ts';
import { Badge, Tooltip } from '../../ui/index.ts';

const tones = { red: 'danger', amber: 'warning', green: 'good' } as const satisfies Record<
  CardStatus['colour'],
  string
>;

/** Whether a playlist's cards still fit it. The warning about printed cards can be waved away by who printed none. */
export const CardStatusLabel = ({
  playlist,
  onDismissed,
}: {
  playlist: DeckState & { id: string };
  onDismissed: () => void;
}) => {
  const { label, colour, hint, dismissable } = cardStatus(playlist);
  const badge = <Badge tone={tones[colour]}>{label}</Badge>;
  const dismiss = async () => {
    await coreAPI.playlists.dismissStaleWarning(playlist.id);
    onDismissed();
  };
  return (
    <span className="flex items-center gap-1">
      {hint ? (
        <Tooltip text={hint}>
          <span>{badge}</span>
        </Tooltip>
      ) : (
        badge
      )}
      {dismissable && (
        <Tooltip text="Dismiss this warning">
          <button
            type="button"
            aria-label="Dismiss reprint warning"
            onClick={dismiss}
            className="flex size-9 items-center justify-center rounded-control text-muted hover:bg-raised hover:text-ink"
          >
            <X aria-hidden className="size-4" />
          </button>
        </Tooltip>
      )}
    </span>
  );
};
