/*
 * Runs the file check once on mount and steers what follows from it. Proposed relinks go to the
 * repair dialog first; approved or put off, they join the report that the links dialog shows and
 * the button counts. Relinks, swaps and undos change the report only once the core has accepted
 * them, and then call reload, while skipping and putting off change nothing but the report.
 */
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { counted } from '../../../../lib/common/counted.ts';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { HealedEntry, RepairEntry } from '../../../../lib/common/library/repair.ts';
import { songPathText } from '../../../../lib/common/library/song.ts';
import { Button, type ToastAction, toast, useOneAtATime } from '../../../ui/index.ts';
import { FileLinksDialog } from './file-links-dialog.tsx';
import {
  entriesIn,
  type FileReport,
  needsAttention,
  oldPlace,
  putOff,
  repaired,
  reportOf,
  undone,
  without,
} from './file-report.ts';
import { RepairDialog } from './repair-dialog.tsx';

const sayFailed = (title: string, description: string, action?: ToastAction) =>
  toast({ title, description, variant: 'destructive', ...(action && { action }) });

/** Looks once for songs whose files were renamed or moved, and mends their links with the host. */
export const FileLinksButton = ({ reload }: { reload: () => Promise<void> }) => {
  const [report, setReport] = useState<FileReport | null>(null);
  /** The relinks that the check proposes and the host has not judged yet. */
  const [pending, setPending] = useState<readonly HealedEntry[] | null>(null);
  const [repairing, setRepairing] = useState(false);
  const [open, setOpen] = useState(false);
  const navigate = useNavigate();

  useEffect(() => {
    // Cleanup turns this false, so an answer that arrives after the component has gone sets no
    // state and shows no toast.
    let shown = true;
    const check = async () => {
      try {
        const plan = await coreAPI.videos.checkFiles();
        if (!plan || !shown) return;
        if ('error' in plan) {
          // As a rule there is no media library folder yet, or its drive is not connected.
          const action = { label: 'Go to Settings', onClick: () => navigate('/settings') };
          return sayFailed('Could not check media files', plan.error, action);
        }
        if (plan.truncated) {
          sayFailed(
            'Your media library folder is very large',
            'It holds more than 2,000 folders, so not all of them were checked. Choose a folder that holds only your bingo songs in Settings.',
          );
        }
        const found = reportOf(plan);
        setReport(found);
        // One dialog at a time: while relinks are proposed, the links dialog waits for repair or
        // notNow to open it. reportOf leaves the healed entries out, so until then the button
        // doesn't count them either.
        if (plan.healed.length) setPending(plan.healed);
        else setOpen(needsAttention(found));
      } catch (error) {
        if (shown) sayFailed('Could not check media files', errorMessage(error));
      }
    };
    check();
    return () => {
      shown = false;
    };
  }, [navigate]);

  // Starts from the latest report, not the one of this render, so a change made while a call was
  // awaited isn't overwritten. Without a report it stays null.
  const change = (next: (report: FileReport) => FileReport) => setReport((report) => report && next(report));

  // Closing the repair dialog ends here as well. The proposals join the close matches, where each
  // can still be used, swapped or skipped by itself.
  const notNow = () => {
    if (pending) change((report) => putOff(report, pending));
    setPending(null);
    setOpen(true);
  };

  const repair = useOneAtATime(async () => {
    if (!pending || !report) return;
    setRepairing(true);
    try {
      const answer = await coreAPI.videos.applyRepairs(pending);
      // Pending stays as it is, so the dialog remains open and the host can try again.
      if ('error' in answer) return void sayFailed('Repair failed', answer.error);
      // The core may relink some entries and fail on others. With 5 pending and 2 failures, 3 go
      // to the relinked list, 2 to the missing one, and the toast counts 3 and 2.
      const failures = new Set(answer.failures.map(({ id }) => id));
      const next = repaired(report, pending, failures);
      setReport(next);
      setPending(null);
      await reload();
      const failed = pending.filter(({ id }) => failures.has(id)).length;
      const done = pending.length - failed;
      const title = `Relinked ${counted(done, 'media file')}`;
      if (failed) sayFailed(title, `${failed} could not be relinked and are listed as missing.`);
      else toast({ title });
      setOpen(needsAttention(next));
    } finally {
      // Runs on every way out, the early return and a throw included; otherwise the dialog would
      // stay locked.
      setRepairing(false);
    }
  });

  // Takes the entry out of all three lists, so unlike a relink approved in the repair dialog it
  // can't be undone from the report afterwards.
  const settle = async ({ id }: RepairEntry, title: string, description?: string) => {
    change((report) => without(report, id));
    await reload();
    toast({ title, description });
  };

  const relink = useOneAtATime(async (entry: RepairEntry) => {
    if (!entry.suggestion) return;
    const answer = await coreAPI.videos.applyMatch(entry.id, entry.suggestion, entry.suggestionFolder ?? '');
    if ('error' in answer) sayFailed('Could not relink', answer.error);
    else await settle(entry, 'File relinked', songPathText(answer.folder, answer.filename));
  });

  const swap = useOneAtATime(async (entry: RepairEntry) => {
    // A string means the file was swapped and an object carries an error. No answer at all ends in
    // silence, with the entry left where it is.
    const answer = await coreAPI.videos.swapFile(entry.id);
    if (typeof answer === 'string') await settle(entry, 'File swapped');
    else if (answer) sayFailed('Could not use that file', answer.error);
  });

  const undo = useOneAtATime(async (entry: HealedEntry) => {
    const answer = await coreAPI.videos.revertMatch(entry.id, entry.filename, entry.folder ?? '');
    if ('error' in answer) return void sayFailed('Could not undo', answer.error);
    // The entry isn't dropped as in settle but moves to the missing list, since its old link is
    // back and still needs a file.
    change((report) => undone(report, entry));
    await reload();
    toast({ title: 'Relink undone', description: `Back to ${oldPlace(entry)}` });
  });

  if (!report) return null;
  return (
    <>
      {entriesIn(report) > 0 && <Button onClick={() => setOpen(true)}>File Links ({entriesIn(report)})</Button>}
      <RepairDialog pending={pending} repairing={repairing} onRepair={repair} onPutOff={notNow} />
      <FileLinksDialog
        report={report}
        open={open}
        onClose={() => setOpen(false)}
        onUseMatch={relink}
        onSwap={swap}
        onUndo={undo}
        onSkip={({ id }) => change((report) => without(report, id))}
      />
    </>
  );
};
