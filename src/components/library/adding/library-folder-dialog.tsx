/*
 * Tells the host that adding songs needs a media library folder, either as a toast when the folder
 * can't be read or as a dialog that leads to Settings. The dialog keeps no state: its owner holds
 * `open` and has to clear it in `onClose`.
 */
import { useNavigate } from 'react-router';
import { Button, Dialog, toast } from '../../../ui/index.ts';

export const sayFolderUnreadable = (description: string) =>
  toast({ title: 'Could not read your media library folder', description, variant: 'destructive' });

/** Sends the host to Settings for the folder that adding songs needs. */
export const LibraryFolderDialog = ({
  action,
  open,
  onClose,
}: {
  /**
   * Also worded into the text as the button to click again, so it has to match that button's
   * label.
   */
  action: 'Add Media' | 'Add Folder';
  open: boolean;
  onClose: () => void;
}) => {
  const navigate = useNavigate();
  return (
    <Dialog
      open={open}
      onClose={onClose}
      title="Choose your media library folder first"
      description={`${action} works with the songs in your media library folder. Set it in Settings, copy your MP4 and MP3 files (or your playlist folders) into it, then click ${action} again.`}
      footer={
        <>
          <Button onClick={onClose}>Cancel</Button>
          <Button
            look="main"
            onClick={() => {
              // Going to Settings also counts as closing, so the owner's `open` is cleared before
              // the route changes.
              onClose();
              navigate('/settings');
            }}
          >
            Go to Settings
          </Button>
        </>
      }
    />
  );
};
