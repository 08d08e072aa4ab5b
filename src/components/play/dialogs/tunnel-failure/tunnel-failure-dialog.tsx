import { ConfirmDialog } from '../../../../ui/index.ts';

/** Says that phones cannot reach the game, until the host has read it. */
export const TunnelFailureDialog = ({
  detail,
  onClose,
}: {
  /** Null while nothing failed; an empty text is a failure without a reason. */
  detail: string | null;
  onClose: () => void;
}) => (
  <ConfirmDialog
    open={detail !== null}
    title="The secure connection did not start"
    text={detail}
    confirm="Close"
    onConfirm={onClose}
    onCancel={onClose}
  />
);
