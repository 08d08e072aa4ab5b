import { useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { toast, useReading } from '../../ui/index.ts';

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
