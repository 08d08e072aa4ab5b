/*
 * Shows the card on which the host picks the media folder and the files a game uses. Each row ties
 * a settings column to the chooser that fits it. Choosing or clearing changes only the settings
 * held by `useSettings`; they are written when the host presses save. The media library folder
 * comes first and is drawn apart from the rest.
 */
import clsx from 'clsx';
import type { GeneralSettings, MediaSettings } from '../../../lib/common/account/settings.ts';
import { chosenFile } from '../../ui/chosen-file.ts';
import { Button, Card, FailedState, SaveButton, Skeleton } from '../../ui/index.ts';
import { useSettings } from './use-settings.ts';

/**
 * Wrapped in functions so that `coreAPI` is looked up when a chooser is opened, not when the
 * module loads. The keys are the values that `picker` may take.
 */
const pickers = {
  dir: () => coreAPI.dialogs.selectDirectory(),
  video: () => coreAPI.dialogs.selectVideoFile(),
  audio: () => coreAPI.dialogs.selectAudioFile(),
  image: () => coreAPI.dialogs.selectImage(),
};

interface MediaFile {
  /**
   * Limits a row to the media columns. Other general settings get no row here but are still part
   * of the record that is saved.
   */
  column: keyof MediaSettings;
  label: string;
  picker: keyof typeof pickers;
}

/** The one that must be set. */
const LIBRARY: MediaFile = { column: 'file_library_directory', label: 'Media library folder', picker: 'dir' };

/**
 * Shown in this order, below the library folder.
 */
const GAME_FILES: readonly MediaFile[] = [
  { column: 'winner_video_file', label: 'Winner video', picker: 'video' },
  { column: 'winner_audio_file', label: 'Winner audio', picker: 'audio' },
  { column: 'no_bingo_audio_file', label: 'No-bingo audio', picker: 'audio' },
  { column: 'logo_image_file', label: 'Logo image', picker: 'image' },
  { column: 'music_image_file', label: 'Music (audio-only) image', picker: 'image' },
];

/**
 * Like `writeGeneral`, a constant of the module, so it stays the same function from one render to
 * the next.
 */
const readGeneral = () => coreAPI.settings.getGeneral();
const writeGeneral = (settings: GeneralSettings) => coreAPI.settings.updateGeneral(settings);

const FileRow = ({
  label,
  use,
  path,
  onChoose,
  onClear,
}: {
  label: string;
  /** What it is for; the row then stands apart from the others. */
  use?: string;
  /**
   * Null and an empty text both read as "None selected", and neither offers Clear.
   */
  path: string | null;
  onChoose: () => void;
  onClear: () => void;
}) => (
  <fieldset
    aria-label={label}
    className={clsx(
      'flex min-w-0 items-center gap-4',
      use ? 'mb-3 rounded-control bg-ground px-4 py-3.5' : 'px-4 py-2',
    )}
  >
    <span className="w-48 shrink-0 font-semibold">{label}</span>
    <span className="wrap-anywhere min-w-0 flex-1 select-text text-muted text-small">
      {use && <span className="mb-0.5 block text-body">{use}</span>}
      <span className={clsx(use && path && 'font-semibold text-ink')}>{path || 'None selected'}</span>
    </span>
    <span className="flex shrink-0 gap-2">
      {path && (
        <Button look="quiet" size="compact" className="mr-2" onClick={onClear}>
          Clear
        </Button>
      )}
      <Button size="compact" onClick={onChoose}>
        Choose…
      </Button>
    </span>
  </fieldset>
);

export const MediaFiles = () => {
  // `settings` is missing until the first reading is done, so the save button stays disabled until
  // then.
  const { settings, changed, failure, saving, reload, change, save } = useSettings(
    readGeneral,
    writeGeneral,
    'General settings saved',
  );

  const choose = async ({ column, picker }: MediaFile) => {
    // The entry of `pickers` is handed over uncalled, so that `chosenFile` opens the chooser
    // itself.
    const path = await chosenFile(pickers[picker]);
    // Without a path the setting keeps its old value; only Clear sets it to null.
    if (path) change({ [column]: path });
  };

  const rows = () => {
    if (failure) return <FailedState title="The settings could not be read" message={failure} onRetry={reload} />;
    const files = [LIBRARY, ...GAME_FILES];
    // The same files in the same order as the real rows, with a taller placeholder for the library
    // folder.
    if (!settings) {
      return files.map((file) => (
        <Skeleton key={file.column} className={file === LIBRARY ? 'mb-3 h-18.5' : 'my-2 h-9'} />
      ));
    }
    // `file === LIBRARY` compares the object itself, which works because `files` holds that very
    // constant. For the other rows the spread gets false and adds nothing, so they have no `use`
    // and take the plain look.
    return files.map((file) => (
      <FileRow
        key={file.column}
        label={file.label}
        {...(file === LIBRARY && { use: 'Where your songs are. Only files in it can be added to your library.' })}
        path={settings[file.column]}
        onChoose={() => choose(file)}
        onClear={() => change({ [file.column]: null })}
      />
    ));
  };

  return (
    <Card title="Game Media Files">
      <div className="mb-4 flex flex-col">{rows()}</div>
      <SaveButton changed={changed} busy={saving} disabled={!settings} onClick={save}>
        Save Media Files
      </SaveButton>
    </Card>
  );
};
