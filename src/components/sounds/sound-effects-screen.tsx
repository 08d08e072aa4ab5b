/*
 * Describes sounds to the shared MediaEntries screen, which is handed the texts, the core calls
 * and the extra controls as one object. Sounds are turned into entries on reading and back into
 * the core's fields on saving. The one thing a sound adds to a common entry is whether it has a
 * button in the sound bar.
 */
import { Volume2 } from 'lucide-react';
import type { SoundEffect } from '../../../lib/common/sounds/sounds.ts';
import { Checkbox, Tooltip } from '../../ui/index.ts';
import { MediaEntries, type MediaKind } from '../../ui/media-entries/media-entries.tsx';
import type { MediaEntry } from '../../ui/media-entries/media-entry.ts';

interface Sound extends MediaEntry {
  showInBar: boolean;
}

/** A sound from before there was a sound bar is on it. */
const showsInBar = (sound: Partial<SoundEffect>) => sound.show_in_bar === undefined || Boolean(sound.show_in_bar);

/**
 * The flag is a boolean on the screen and a number in the core: true is saved as 1, and 1 reads
 * back as true through showsInBar.
 */
const sounds: MediaKind<Sound> = {
  title: 'Sound Effects',
  description:
    'Sounds you can trigger during a game. Only sounds shown in the sound bar get a button on the live game screen.',
  icon: Volume2,
  noun: 'Sound',
  emptyText: 'No sound effects yet. Add an MP3, WAV, or OGG file to get started.',
  fileLabel: 'Sound file',
  incompleteText: 'Title and sound file are required',
  newEntry: { name: '', file: '', showInBar: true },
  // A core that answers null or undefined counts as having no sounds.
  read: async () =>
    ((await coreAPI.sounds.list()) ?? []).map((sound) => ({
      id: sound.id,
      name: sound.title,
      file: sound.filename,
      showInBar: showsInBar(sound),
    })),
  // An entry with an id is updated; one without is new and gets added.
  save: ({ id, name, file, showInBar }) => {
    const sound = { title: name, filename: file, show_in_bar: Number(showInBar) };
    return id ? coreAPI.sounds.update({ id, ...sound }) : coreAPI.sounds.add(sound);
  },
  remove: (id) => coreAPI.sounds.delete(id),
  chooseFile: () => coreAPI.dialogs.selectSoundFile(),
  switches: ({ showInBar }, change) => (
    <Checkbox label="Show in sound bar" checked={showInBar} onChange={(checked) => change({ showInBar: checked })} />
  ),
  controlsTitle: 'Sound bar',
  // This box saves at once, and with the whole entry, because save writes title and file along
  // with the flag. The box in the editor only changes the draft.
  controls: (sound, save) => (
    <Tooltip text="Show this sound as a button on the live game sound bar">
      <span className="flex">
        <Checkbox label="Sound bar" checked={sound.showInBar} onChange={(showInBar) => save({ ...sound, showInBar })} />
      </span>
    </Tooltip>
  ),
};

export const SoundEffectsScreen = () => <MediaEntries kind={sounds} />;
