/*
 * Loads the catalogue and the account's pack together, then shows either the panel for picking
 * playlists or the ones to download. The hook holds what was read and the calls to coreAPI;
 * packState turns that into texts and lists. While picks are left the panel is shown, and after a
 * confirmed choice the pack is read again, which is what moves the screen on to the downloads.
 */
import { LoaderCircle } from 'lucide-react';
import { useCallback, useEffect, useRef, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { OwnPack, PackPlaylist } from '../../../lib/common/packs/pack.ts';
import { dismissToast, Screen, toast } from '../../ui/index.ts';
import { OwnedPlaylists } from './owned-playlists.tsx';
import { packState } from './pack-state.ts';
import { PackTools } from './pack-tools.tsx';
import { PickingPanel } from './picking-panel.tsx';
import { TrainingVideo } from './training-video.tsx';

/**
 * Both the title of the toast and the key by which it is dismissed on leaving, so the two uses
 * must stay the same text.
 */
const NOT_LOADED = 'Could not load your ostrel pack';

/**
 * Gives a rejected call the same shape as an answer that carries an error, so callers test for
 * 'error' only once.
 */
const refused = (error: unknown) => ({ error: errorMessage(error) });

const useOstrelPack = () => {
  // Null only until the first reading ends; a failed one still fills it, with an empty catalogue
  // or a null pack.
  const [read, setRead] = useState<{ catalogue: readonly PackPlaylist[]; pack: OwnPack | null } | null>(null);

  /** What is wrong with this screen is told on no other one. */
  const isShown = useRef(true);

  const reload = useCallback(async () => {
    const { ostrelPack } = coreAPI;
    // Each call catches for itself, so one failure does not throw away the other's answer.
    const [all, own] = await Promise.all([ostrelPack.catalogue().catch(refused), ostrelPack.me().catch(refused)]);
    // If both fail, only the catalogue's error is told.
    const error = 'error' in all ? all.error : 'error' in own ? own.error : null;
    if (error !== null && isShown.current) {
      toast({ title: NOT_LOADED, description: error, variant: 'destructive' });
    }
    const catalogue = 'playlists' in all && Array.isArray(all.playlists) ? all.playlists : [];
    // Runs after an error too; otherwise the loading line would stay for good.
    setRead({ catalogue, pack: 'error' in own ? null : own });
  }, []);

  useEffect(() => {
    // Set again here because a ref outlives an effect's cleanup when React runs the effect a
    // second time, as Strict Mode does in development.
    isShown.current = true;
    reload();
    return () => {
      isShown.current = false;
      dismissToast(NOT_LOADED);
    };
  }, [reload]);

  // Resolves to false on a refusal instead of rejecting, and tells the reason itself.
  const select = async (slugs: readonly string[]): Promise<boolean> => {
    const answer = await coreAPI.ostrelPack.select(slugs).catch(refused);
    if ('error' in answer) {
      toast({ title: 'Could not save your selection', description: answer.error, variant: 'destructive' });
      return false;
    }
    return true;
  };

  // Reads first and speaks second, so the toast does not point at downloads before the screen has
  // been updated.
  const showSelected = async () => {
    await reload();
    toast({ title: 'Playlists confirmed', description: 'Your downloads are ready below.' });
  };

  return { read, select, showSelected };
};

/** The host's content pack: what they need for it, what they may still choose, and what there is to download. */
export const OstrelPackScreen = () => {
  const { read, select, showSelected } = useOstrelPack();
  if (!read) {
    return (
      <Screen title="Ostrel Pack" headless>
        <p className="flex items-center justify-center gap-3 py-32 text-muted">
          <LoaderCircle aria-hidden className="size-6 animate-turn" />
          Loading your ostrel pack…
        </p>
      </Screen>
    );
  }
  // A pack that could not be read counts as no picks left and nothing owned, so it leads to the
  // empty state of OwnedPlaylists.
  const { title, countLine, pickLine, owned, remaining, picksLeft } = packState(read.catalogue, read.pack);
  return (
    <Screen title={title} headless>
      <TrainingVideo packTitle={title} />
      <header>
        <h1 className="font-display text-title">{title}</h1>
        <p className="mt-1 text-muted">{countLine}</p>
      </header>
      <PackTools />
      {picksLeft > 0 ? (
        <PickingPanel
          heading={pickLine}
          remaining={remaining}
          picksLeft={picksLeft}
          onSelect={select}
          onSelected={showSelected}
        />
      ) : (
        <OwnedPlaylists playlists={owned} />
      )}
    </Screen>
  );
};
