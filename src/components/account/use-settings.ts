import { useEffect, useId, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { toast, useReading } from '../../ui/index.ts';
import { setLeaveGuard } from '../shell/leave-guard.ts';

/** The records on the page with edits that are not saved. */
const unsaved = new Set<string>();

/** For the page that shows the records: whoever leaves it with unsaved edits is asked first. */
export const useSettingsGuard = () =>
  useEffect(
    () =>
      setLeaveGuard(() =>
        unsaved.size === 0
          ? null
          : {
              title: 'Leave without saving?',
              text: 'What you have changed here is not saved yet.',
              confirm: 'Leave anyway',
              cancel: 'Stay',
              destructive: true,
            },
      ),
    [],
  );

/** One record of settings, read afresh with every visit and edited on the page until it is saved whole. */
export const useSettings = <Settings extends object>(
  read: () => Promise<Settings>,
  write: (settings: Settings) => Promise<void>,
  savedText: string,
) => {
  const { value: stored, setValue: setStored, failure, reload } = useReading(read);
  const [edits, setEdits] = useState<Partial<Settings>>({});
  const [saving, setSaving] = useState(false);
  const settings = stored && { ...stored, ...edits };
  const changed = (Object.keys(edits) as (keyof Settings)[]).some((column) => edits[column] !== stored?.[column]);
  const record = useId();

  useEffect(() => {
    if (!changed) return;
    unsaved.add(record);
    return () => {
      unsaved.delete(record);
    };
  }, [changed, record]);

  const change = (changes: Partial<Settings>) => setEdits((current) => ({ ...current, ...changes }));

  const save = async () => {
    if (!settings) return;
    setSaving(true);
    try {
      await write(settings);
      setStored(settings);
      toast({ title: savedText });
    } catch (error) {
      toast({ title: 'Settings not saved', description: errorMessage(error), variant: 'destructive' });
    }
    setSaving(false);
  };

  return { settings, changed, failure, saving, reload, change, save };
};
