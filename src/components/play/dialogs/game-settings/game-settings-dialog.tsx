/*
 * Edits the game's settings on a copy, spread over four tabs. Opening reads the settings into a
 * draft and the sound effects into a list; the tabs receive the draft and hand back partial
 * changes, which are merged into it. Save builds a full set of settings from the draft and sends
 * that to the core. A refusal keeps the dialog open with its words at the field concerned;
 * otherwise the Game Window is told, the dialog closes and the caller's onSaved runs.
 */
import { useEffect, useState } from 'react';
import { errorMessage } from '../../../../../lib/common/error-message.ts';
import type { SoundEffect } from '../../../../../lib/common/sounds/sounds.ts';
import { Button, Dialog, Skeleton, Tabs, toast } from '../../../../ui/index.ts';
import type { SettingsTab } from '../../play-store.ts';
import { GAME_SETTINGS_TABS } from '../../play-tables.ts';
import type { OpenState } from '../open-state.ts';
import { DigitalTab } from './digital-tab.tsx';
import { DisplayTab } from './display-tab.tsx';
import { GeneralTab } from './general-tab.tsx';
import type { RefusedField } from './setting-controls.tsx';
import { type SettingsDraft, settingsToSave } from './settings-draft.ts';
import { SoundTab } from './sound-tab.tsx';

export interface GameSettingsDialogProps extends OpenState {
  /** The tab it opens on. */
  readonly initialTab?: SettingsTab;
  readonly onSaved?: () => void;
}

type Saved = ReturnType<typeof settingsToSave>;

/** An open Game Window takes the new look at once. */
const tellGameWindow = (saved: Saved) => {
  const { sendToWindow } = coreAPI.game;
  const { display_game_name, display_game_name_location } = saved;
  sendToWindow('update-game-name-overlay', { display_game_name, display_game_name_location });
  sendToWindow('update-artist-title-settings', {
    display_artist_and_title: saved.display_artist_and_title,
    display_artist_and_title_location: saved.display_artist_and_title_location,
    display_artist_option: saved.display_artist_option,
    display_artist_title_after_delay: saved.display_artist_title_after_delay,
    display_artist_title_delay: saved.display_artist_title_delay,
  });
  sendToWindow('update-winning-pattern-overlay', {
    display_winning_pattern: saved.display_winning_pattern,
    display_winning_pattern_location: saved.display_winning_pattern_location,
  });
};

/**
 * The clip length has to stay longer than the auto-mark delay, so a refusal shown at one field can
 * be cured by changing the other. A change to any of these three therefore clears it.
 */
const CLIP_FIELDS = ['clip_mode_enabled', 'clip_seconds', 'digital_auto_mark_delay_seconds'];

/** The one editor of the game's settings. Nothing reaches the game before Save. */
export const GameSettingsDialog = ({
  open,
  onOpenChange,
  initialTab = 'display',
  onSaved,
}: GameSettingsDialogProps) => {
  const [tab, setTab] = useState(initialTab);
  // Null until the first read has answered: the skeleton stands in for the tabs, and save does
  // nothing.
  const [draft, setDraft] = useState<SettingsDraft | null>(null);
  const [effects, setEffects] = useState<readonly SoundEffect[]>([]);
  const [refused, setRefused] = useState<RefusedField | null>(null);

  // Runs at each opening, and again if initialTab changes while the dialog is open. Either way the
  // settings are read anew, and what was read replaces unsaved edits.
  useEffect(() => {
    if (!open) return;
    setTab(initialTab);
    setRefused(null);
    const fail = (error: unknown) => console.error('The game settings could not be read:', errorMessage(error));
    coreAPI.settings.getGame().then(setDraft, fail);
    coreAPI.sounds.list().then((list) => setEffects(list ?? []), fail);
  }, [open, initialTab]);

  const close = () => onOpenChange(false);
  const change = (changes: SettingsDraft) => {
    // Merges into the latest draft, not the one of this render, so two changes made in quick
    // succession both survive.
    setDraft((current) => ({ ...current, ...changes }));
    if (CLIP_FIELDS.some((field) => field in changes)) setRefused(null);
  };
  const save = async () => {
    if (!draft) return;
    const settings = settingsToSave(draft);
    const answer = await coreAPI.settings.updateGame(settings);
    // Only an explicit false is a refusal. One that names no field is shown at the clip length, on
    // the General tab.
    if (answer.success === false) {
      const { field = 'clip_seconds', error = 'These settings could not be saved.' } = answer;
      setRefused({ field, error });
      setTab(field === 'digital_auto_mark_delay_seconds' ? 'digital' : 'general');
      return;
    }
    // Told only after the core has accepted, so the window does not take on a look that was
    // refused. It gets the same object that was saved, defaults filled in.
    tellGameWindow(settings);
    close();
    onSaved?.();
    toast({ title: 'Game settings saved' });
  };

  return (
    <Dialog
      open={open}
      onClose={close}
      onSubmit={save}
      title="Game Settings"
      size="wide"
      footer={
        <>
          <Button onClick={close}>Cancel</Button>
          <Button type="submit" look="main">
            Save
          </Button>
        </>
      }
    >
      <Tabs
        label="Game Settings"
        tabs={GAME_SETTINGS_TABS}
        value={tab}
        onChange={setTab}
        // One height for all, or Save would move from tab to tab.
        className="flex h-[min(31rem,calc(var(--dialog-room)-2.75rem))] flex-col gap-4 overflow-y-auto px-1 py-5"
      >
        {!draft && <Skeleton className="h-64" />}
        {draft && tab === 'display' && <DisplayTab draft={draft} change={change} />}
        {draft && tab === 'sound' && <SoundTab draft={draft} change={change} effects={effects} />}
        {draft && tab === 'digital' && <DigitalTab draft={draft} change={change} refused={refused} />}
        {draft && tab === 'general' && <GeneralTab draft={draft} change={change} refused={refused} />}
      </Tabs>
    </Dialog>
  );
};
