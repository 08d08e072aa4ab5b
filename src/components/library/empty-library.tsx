/*
 * Fills the place of the song list when there is nothing in it, and chooses its advice by whether
 * a media library folder is set. The setting is read once on mount, and until the answer is in
 * only the empty frame is drawn, so the wrong advice doesn't flash up first.
 */
import { Library as LibraryIcon, Settings } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { Button, EmptyState } from '../../ui/index.ts';
import { AddFolderButton } from './adding/add-folder-button.tsx';
import { AddMediaButton } from './adding/add-media-button.tsx';

const FIRST_STEPS =
  'Copy your MP4 and MP3 files into your media library folder, then click Add Media. Folders of songs are added with Add Folder.';

/** In place of the songs while there are none: the press that helps. */
export const EmptyLibrary = () => {
  const [folder, setFolder] = useState<'set' | 'missing' | null>(null);
  const navigate = useNavigate();

  useEffect(() => {
    // An empty path counts as missing. If the settings can't be read, the folder is taken as set,
    // so the host gets the buttons for adding songs instead of being sent to Settings on a guess.
    coreAPI.settings.getGeneral().then(
      ({ file_library_directory: path }) => setFolder(path ? 'set' : 'missing'),
      () => setFolder('set'),
    );
  }, []);

  const actions = {
    missing: (
      <Button look="main" icon={Settings} onClick={() => navigate('/settings')}>
        Go to Settings
      </Button>
    ),
    set: (
      <div className="flex gap-3">
        <AddFolderButton twin />
        <AddMediaButton twin />
      </div>
    ),
  };

  return (
    <div className="grid min-h-0 flex-1 place-items-center rounded-card border border-line bg-surface">
      {folder && (
        <EmptyState
          icon={LibraryIcon}
          title="No media found."
          text={folder === 'set' ? FIRST_STEPS : 'First choose the folder on this computer that holds your songs.'}
          action={actions[folder]}
        />
      )}
    </div>
  );
};
