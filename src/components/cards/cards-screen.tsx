import { LayoutGrid, Settings2 } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { byName } from '../../../lib/common/by-name.ts';
import type { PlaylistWithCards } from '../../../lib/common/cards/deck.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { ThemeList } from '../../../lib/common/themes/list.ts';
import { Button, EmptyState, FailedState, Screen, Skeleton, toast, useLastValue, useReading } from '../../ui/index.ts';
import { CreatePdfDialog, type PrintChoice } from './create-pdf-dialog.tsx';
import { DeckTable } from './deck-table.tsx';
import { GenerateDialog, type NewDeck } from './generate-dialog.tsx';
import { gridOptionOf } from './grid-options.ts';
import { exportLabel, exportPdf, exportStore } from './running-export.ts';
import { type EditedSettings, SettingsDialog } from './settings-dialog.tsx';

/** The themes to choose from; none when there is no choice, and the deck prints in the default one. */
const themesToChoose = async (): Promise<ThemeList | null> => {
  const answer = await coreAPI.themes.list().catch(() => null);
  return answer?.success && answer.themes.length > 1 && answer.defaultThemeId ? answer : null;
};

const readPlaylists = async () => (await coreAPI.playlists.listWithCards()).toSorted(byName);

export const CardsScreen = () => {
  const { value: playlists, failure, reload } = useReading(readPlaylists);
  const [working, setWorking] = useState(false);
  const [settings, setSettings] = useState<EditedSettings | null>(null);
  const [generating, setGenerating] = useState<NewDeck | null>(null);
  const [printing, setPrinting] = useState<PrintChoice | null>(null);
  const { playlistId: exporting, stage } = useStore(exportStore);
  /** One deck is made or printed at a time. */
  const busy = working || exporting !== null;
  const shownSettings = useLastValue(settings);
  const shownGenerating = useLastValue(generating);
  const shownPrinting = useLastValue(printing);

  // A written PDF clears its deck's "Reprint PDFs".
  useEffect(
    () =>
      exportStore.subscribe(({ playlistId }) => {
        if (!playlistId) reload();
      }),
    [reload],
  );

  const runBusy = async (work: () => Promise<void>) => {
    setWorking(true);
    try {
      await work();
    } finally {
      setWorking(false);
    }
  };

  const startPrinting = (playlist: PlaylistWithCards) =>
    runBusy(async () => {
      const library = await themesToChoose();
      if (library) setPrinting({ playlist, library, themeId: library.defaultThemeId });
      else await exportPdf(playlist.id);
    });

  const openSettings = async () => {
    try {
      setSettings(await coreAPI.cards.getGenerationSettings());
    } catch (error) {
      toast({ title: 'Card settings could not be read', description: errorMessage(error), variant: 'destructive' });
    }
  };

  const list = () => {
    if (failure) return <FailedState title="The playlists could not be read" message={failure} onRetry={reload} />;
    if (!playlists) return <Skeleton className="h-48" />;
    if (!playlists.length) {
      return <EmptyState icon={LayoutGrid} title="No playlists yet — create a playlist first." />;
    }
    return (
      <DeckTable
        playlists={playlists}
        busy={busy}
        exporting={exporting}
        exportLabel={exportLabel(stage)}
        onDismissed={reload}
        onGenerate={(playlist) => setGenerating({ playlist, option: gridOptionOf(playlist) })}
        onPrint={startPrinting}
      />
    );
  };

  return (
    <Screen
      fill
      title="Cards"
      description="Generate card sets per playlist and print PDFs"
      actions={
        <Button icon={Settings2} onClick={openSettings}>
          Card Settings
        </Button>
      }
    >
      {list()}
      {shownSettings && (
        <SettingsDialog
          open={settings !== null}
          settings={shownSettings}
          onChange={setSettings}
          onClose={() => setSettings(null)}
        />
      )}
      {shownGenerating && (
        <GenerateDialog
          open={generating !== null}
          deck={shownGenerating}
          busy={busy}
          runBusy={runBusy}
          onChange={setGenerating}
          onClose={() => setGenerating(null)}
          onGenerated={() => {
            setGenerating(null);
            reload();
          }}
        />
      )}
      {shownPrinting && (
        <CreatePdfDialog
          open={printing !== null}
          choice={shownPrinting}
          onChange={setPrinting}
          onClose={() => setPrinting(null)}
          onCreate={() => {
            setPrinting(null);
            exportPdf(shownPrinting.playlist.id, shownPrinting.themeId);
          }}
        />
      )}
    </Screen>
  );
};
