/*
 * Describes the pre-event promo videos to the shared `MediaEntries` screen: its texts, its two
 * switches, and how entries are read, saved, removed and launched. The screen works with booleans
 * and `file`, the core with 1 or 0 and `filePath`. `read` converts one way and `toRecord` the
 * other, so a new field has to be added to both.
 */
import { Megaphone, Projector } from 'lucide-react';
import { Button, Checkbox } from '../../ui/index.ts';
import { MediaEntries, type MediaKind } from '../../ui/media-entries/media-entries.tsx';
import type { MediaEntry } from '../../ui/media-entries/media-entry.ts';

interface PromoVideo extends MediaEntry {
  autoPlay: boolean;
  autoLoop: boolean;
}

/**
 * Leaves the id out, as `add` has none to give; `update` and `launch` put it in front.
 */
const toRecord = ({ name, file, autoPlay, autoLoop }: PromoVideo) => ({
  name,
  filePath: file,
  autoPlay: Number(autoPlay),
  autoLoop: Number(autoLoop),
});

const promos: MediaKind<PromoVideo> = {
  title: 'Pre-Event Promo',
  description: 'Looping video shown before the game starts',
  icon: Megaphone,
  noun: 'Promo',
  emptyText: 'No promo videos yet.',
  fileLabel: 'Video file',
  incompleteText: 'Name and video file are required',
  newEntry: { name: '', file: '', autoPlay: true, autoLoop: true },
  // A missing list is read as an empty one. Only exactly 1 turns a switch on.
  read: async () =>
    ((await coreAPI.promo.list()) ?? []).map(({ id, name, filePath, autoPlay, autoLoop }) => ({
      id,
      name,
      file: filePath,
      autoPlay: autoPlay === 1,
      autoLoop: autoLoop === 1,
    })),
  save: (promo) => {
    const record = toRecord(promo);
    // An entry without an id has not been stored yet and is added.
    return promo.id ? coreAPI.promo.update({ id: promo.id, ...record }) : coreAPI.promo.add(record);
  },
  remove: (id) => coreAPI.promo.delete(id),
  chooseFile: () => coreAPI.dialogs.selectVideoFile(),
  // Each box passes on only the field it changes.
  switches: ({ autoPlay, autoLoop }, change) => (
    <>
      <Checkbox label="Auto-play" checked={autoPlay} onChange={(checked) => change({ autoPlay: checked })} />
      <Checkbox label="Auto-loop" checked={autoLoop} onChange={(checked) => change({ autoLoop: checked })} />
    </>
  ),
  controlsTitle: 'Launch',
  controls: (promo) => (
    <Button icon={Projector} onClick={() => coreAPI.promo.launch({ id: promo.id as string, ...toRecord(promo) })}>
      Launch
    </Button>
  ),
};

export const PreEventPromoScreen = () => <MediaEntries kind={promos} />;
