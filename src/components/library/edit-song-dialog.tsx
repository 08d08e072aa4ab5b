/*
 * Edits the title, artist and genres of one song. The owner holds the draft: each keystroke or
 * chip press hands a new draft to `onChange`, and null closes the dialog. Saving sends the draft
 * to the core, closes, and then has the owner reload its songs. The song itself is never changed
 * here, so closing without a save simply drops the draft.
 */
import clsx from 'clsx';
import { Check } from 'lucide-react';
import { useRef } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { Genre, Song } from '../../../lib/common/library/song.ts';
import { Field, FormDialog, Input, toast, useLastValue, useOneAtATime } from '../../ui/index.ts';
import { genreIdsOf } from './song-details.ts';
import { SongPreview } from './song-preview.tsx';

/** A song with the host's unsaved changes. */
export interface SongDraft {
  readonly song: Song;
  readonly title: string;
  readonly artist: string;
  readonly genreIds: ReadonlySet<string>;
}

/**
 * The artist may be missing, but the input needs a string, so it becomes ''. The genres become a
 * new set for the chips to test and toggle.
 */
export const draftOf = (song: Song): SongDraft => ({
  song,
  title: song.title,
  artist: song.artist ?? '',
  genreIds: new Set(genreIdsOf(song)),
});

const GenreChip = ({ name, chosen, onPress }: { name: string; chosen: boolean; onPress: () => void }) => (
  <button
    type="button"
    aria-pressed={chosen}
    onClick={onPress}
    className={clsx(
      'inline-flex h-9 max-w-full items-center gap-1.5 rounded-full border px-3.5',
      chosen ? 'border-accent-edge bg-accent font-semibold text-on-accent' : 'border-edge hover:bg-raised',
    )}
  >
    {chosen && <Check aria-hidden className="size-4 shrink-0" />}
    <span className="truncate">{name}</span>
  </button>
);

export const EditSongDialog = ({
  draft: current,
  genres,
  onChange,
  reload,
}: {
  /** The dialog is open while there is one. */
  draft: SongDraft | null;
  genres: readonly Genre[];
  onChange: (draft: SongDraft | null) => void;
  reload: () => Promise<void>;
}) => {
  // Keeps the last draft drawn after `current` has turned null, so the form still has its values
  // while it closes.
  const draft = useLastValue(current);
  const player = useRef<HTMLMediaElement>(null);
  const titleField = useRef<HTMLInputElement>(null);

  const save = useOneAtATime(async () => {
    // Reads `current`, not the kept `draft`: a submit that arrives after closing finds null and
    // saves nothing.
    if (!current) return;
    const { song, title, artist, genreIds } = current;
    // Sent with fixed values on every save; the dialog has no fields for them.
    const stored = { normalized: 0, compression: 1, gain: 1, eqGains: '[]' };
    try {
      await coreAPI.videos.update({ id: song.id, title, artist, genreIds: [...genreIds], ...stored });
    } catch (error) {
      // Returns before `onChange(null)`, so after a failure the dialog stays open with the host's
      // changes and can be submitted again.
      return void toast({ title: 'Media not saved', description: errorMessage(error), variant: 'destructive' });
    }
    // Closes before reloading, so the dialog doesn't wait for the list. The success toast comes
    // after the reload and so appears when the new wording has been fetched.
    onChange(null);
    await reload();
    toast({ title: 'Media updated' });
  });

  if (!draft) return null;
  // Changes are built on the whole draft, so the other fields carry over. A chip press uses
  // `symmetricDifference` with a set of one: {a, b} with b gives {a}, and with c gives {a, b, c}.
  const { song, title, artist, genreIds } = draft;
  const close = () => onChange(null);
  return (
    <FormDialog
      open={current !== null}
      onClose={close}
      onSubmit={save}
      focusFirst={titleField}
      title="Edit Media"
      submit="Save"
    >
      <div className="flex flex-col gap-5">
        <SongPreview song={song} open={current !== null} player={player} />
        <Field label="Title">
          <Input required ref={titleField} value={title} onChange={(title) => onChange({ ...draft, title })} />
        </Field>
        <Field label="Artist">
          <Input value={artist} onChange={(artist) => onChange({ ...draft, artist })} />
        </Field>
        <fieldset>
          <legend className="mb-1.5 font-semibold text-small">Genres</legend>
          {genres.length === 0 && <p className="text-muted">No genres yet.</p>}
          <div className="flex flex-wrap gap-2">
            {genres.map(({ id, name }) => (
              <GenreChip
                key={id}
                name={name}
                chosen={genreIds.has(id)}
                onPress={() => onChange({ ...draft, genreIds: genreIds.symmetricDifference(new Set([id])) })}
              />
            ))}
          </div>
        </fieldset>
      </div>
    </FormDialog>
  );
};
