/*
 * Lists the Player Passes and lets the host add, edit, remove and restore them, sync, notify
 * players and export the mailing list. The passes are read through `useReading`; a change goes to
 * the core first, and only when it is not refused is the list reloaded and a toast shown. The
 * search filters rows already read, whereas "Show removed" reads them anew. `draft` is both the
 * content of the editor and the sign that it is open. `useSync` gets the same `reload`, so a Sync
 * Now refreshes the list too.
 */
import { Download, Plus, RefreshCw, Send, Users } from 'lucide-react';
import { useCallback, useState } from 'react';
import { counted } from '../../../lib/common/counted.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { ListedPass } from '../../../lib/common/players/pass.ts';
import {
  Button,
  Checkbox,
  EmptyState,
  FailedState,
  refused,
  Screen,
  SearchField,
  Skeleton,
  toast,
  useOneAtATime,
  useReading,
  VirtualTable,
} from '../../ui/index.ts';
import { NotificationDialog } from './notification-dialog.tsx';
import { passColumns } from './pass-columns.tsx';
import { newPass, type PassDraft, PlayerEditor } from './player-editor.tsx';
import { syncLine } from './sync-texts.ts';
import { useSync } from './use-sync.ts';

const matches = ({ display_name, email, code }: ListedPass, search: string) =>
  [display_name, email, code].some((text) => text?.toLowerCase().includes(search.trim().toLowerCase()));

/**
 * A rejected call is turned into the shape of a refusal, so both end in the same toast. An answer
 * with neither success nor an error text shows nothing.
 */
const exportMailingList = async () => {
  const answer = await coreAPI.players
    .exportConsents()
    .catch((error) => ({ success: false as const, error: errorMessage(error) }));
  if (answer.success) {
    toast({ title: `${counted(answer.count, 'address', 'addresses')} exported`, description: answer.path });
  } else if (answer.error) toast({ title: 'Nothing to export', description: answer.error, variant: 'destructive' });
};

export const PlayersScreen = () => {
  const [showRemoved, setShowRemoved] = useState(false);
  const [search, setSearch] = useState('');
  const [draft, setDraft] = useState<PassDraft | null>(null);
  const [saving, setSaving] = useState(false);
  const [notifying, setNotifying] = useState(false);
  // The function stays the same between renders and is replaced only when `showRemoved` changes,
  // which is how `useReading` gets a new read to carry out.
  const read = useCallback(() => coreAPI.players.listPasses({ includeDeleted: showRemoved }), [showRemoved]);
  const { value: passes, failure, reload } = useReading(read);
  const { status, players, syncing, syncNow } = useSync(reload);

  // Takes the fields out of the draft before the first await, so the request and the toast speak
  // of what was there at the press.
  const save = useOneAtATime(async () => {
    if (!draft) return;
    const { id, displayName, email } = draft;
    setSaving(true);
    // The promise is kept rather than awaited at once: `refused` needs it to report a failure, and
    // the answer is read from it further down.
    const change = id
      ? coreAPI.players.updatePass({ id, displayName, email })
      : coreAPI.players.addPass({ displayName, email });
    const failed = await refused('Could not save', change);
    // Comes before the check for a refusal, or the Save button would stay busy after one.
    setSaving(false);
    // The draft is left alone here, so the editor stays open with what was typed and the host can
    // correct it.
    if (failed) return;
    setDraft(null);
    await reload();
    // The promise has settled by now; awaiting it again gives the same answer and sends no second
    // request.
    const answer = await change;
    // The space belongs to the code: "NEW123" gives "Pass created — code NEW123". The toast for an
    // update does not use it.
    const code = 'code' in answer && answer.code ? ` ${answer.code}` : '';
    toast({ title: id ? 'Pass updated' : `Pass created — code${code}` });
  });

  // A refusal ends it before the reload and the toast. A removed pass can still be listed with
  // "Show removed" and restored from there.
  const remove = async ({ id, display_name }: ListedPass) => {
    if (await refused('Could not remove', coreAPI.players.deletePass(id))) return;
    await reload();
    toast({ title: `${display_name} removed`, description: 'Their games and wins are kept.' });
  };

  const restore = async ({ id, display_name }: ListedPass) => {
    if (await refused('Could not restore', coreAPI.players.restorePass(id))) return;
    await reload();
    toast({ title: `${display_name} restored` });
  };

  // The editor's input works on a string, so a pass without an address opens with an empty field.
  const edit = ({ id, display_name, email }: ListedPass) =>
    setDraft({ id, displayName: display_name, email: email ?? '' });

  // The order matters: a failure comes first, then a null list as still loading, and only then an
  // empty one as having no passes. Testing the length earlier would break on null.
  const list = () => {
    if (failure) return <FailedState title="The players could not be read" message={failure} onRetry={reload} />;
    if (!passes) return <Skeleton className="min-h-0 flex-1" />;
    if (!passes.length) {
      return (
        <EmptyState
          icon={Users}
          title="No Player Passes yet. Players claim one from their phone, or you can add one here."
        />
      );
    }
    // Opening the row of a removed pass does nothing, in keeping with its buttons, which offer no
    // Edit. The table's own empty text appears when passes exist but the search leaves none.
    return (
      <VirtualTable
        label="Players"
        headless
        columns={passColumns({ onEdit: edit, onRemove: remove, onRestore: restore })}
        rows={passes.filter((pass) => matches(pass, search))}
        rowKey={({ id }) => id}
        rowHeight={64}
        onOpen={(pass) => !pass.deleted_at && edit(pass)}
        empty={<p className="py-16 text-center text-muted">No players match that search.</p>}
      />
    );
  };

  // Stays 0 while the answer is outstanding or has failed, which hides the sentence instead of
  // claiming that nobody has played. It is counted apart from the passes listed below.
  const everywhere = players?.players?.length ?? 0;
  return (
    <Screen
      fill
      title="Players"
      description="Player Passes claimed at your games, and what each has played."
      actions={
        <>
          {status?.enabled && (
            <>
              <Button icon={RefreshCw} busy={syncing} onClick={syncNow}>
                {syncing ? 'Syncing…' : 'Sync Now'}
              </Button>
              <Button icon={Send} onClick={() => setNotifying(true)}>
                Send Notification
              </Button>
            </>
          )}
          <Button icon={Download} onClick={exportMailingList}>
            Export Mailing List
          </Button>
          <Button look="main" icon={Plus} onClick={() => setDraft(newPass)}>
            Add Player
          </Button>
        </>
      }
    >
      <div className="-mt-2 flex flex-col gap-1.5 text-muted text-small">
        <p className="max-w-4xl text-pretty">
          The mailing list holds only players who agreed to hear from your business, and you send to it yourself —
          Tavelo never mails your players on your behalf. A player can withdraw at any time and drops out of future
          exports, but a file you have already saved cannot be recalled.
        </p>
        {status?.enabled && (
          <p className="text-ink">
            {syncLine(status)}
            {status.failed > 0 && <span className="text-warning-ink"> · {status.failed} could not be sent</span>}
          </p>
        )}
        {everywhere > 0 && (
          <p>
            {counted(everywhere, 'player has', 'players have')} played at your business across every machine it runs
          </p>
        )}
      </div>
      <div className="flex items-center gap-6">
        <SearchField
          label="Search name, email or code…"
          value={search}
          onChange={setSearch}
          className="max-w-md flex-1"
        />
        <Checkbox label="Show removed" checked={showRemoved} onChange={setShowRemoved} />
      </div>
      {list()}
      <PlayerEditor draft={draft} saving={saving} onChange={setDraft} onSave={save} />
      <NotificationDialog open={notifying} onClose={() => setNotifying(false)} />
    </Screen>
  );
};
