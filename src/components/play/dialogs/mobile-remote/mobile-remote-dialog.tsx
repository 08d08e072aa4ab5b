import { Badge, Button, Dialog } from '../../../../ui/index.ts';
import type { OpenState } from '../open-state.ts';

export const MobileRemoteDialog = ({ open, onOpenChange }: OpenState) => {
  const close = () => onOpenChange(false);
  return (
    <Dialog
      open={open}
      onClose={close}
      title="Mobile Remote"
      size="small"
      footer={
        <>
          <Button onClick={close}>Close</Button>
          <Button look="main" disabled>
            Start Remote
          </Button>
        </>
      }
    >
      <div className="flex flex-col items-start gap-3">
        <Badge>Off</Badge>
        <p>Start the remote server to control the game from your phone over local Wi-Fi.</p>
        <p className="text-muted">The mobile remote is not in this version yet.</p>
      </div>
    </Dialog>
  );
};
