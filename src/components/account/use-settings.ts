import { useCallback, useEffect, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { toast } from '../../ui/index.ts';

/** One record of settings, read afresh with every visit and edited on the page until it is saved whole. */
export const useSettings = <Settings extends object>(
  read: () => Promise<Settings>,
  write: (settings: Settings) => Promise<void>,
  savedText: string,
) => {
  const [settings, setSettings] = useState<Settings | null>(null);
  const [stored, setStored] = useState<Settings | null>(null);
  const [failure, setFailure] = useState<string | null>(null);
  const [saving, setSaving] = useState(false);

  const load = useCallback(async () => {
    setFailure(null);
    try {
      const found = await read();
      setSettings(found);
      setStored(found);
    } catch (error) {
      setFailure(errorMessage(error));
    }
  }, [read]);

  useEffect(() => {
    load();
  }, [load]);

  const change = (changes: Partial<Settings>) => setSettings((current) => current && { ...current, ...changes });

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

  const columns = Object.keys(settings ?? {}) as (keyof Settings)[];
  const changed = columns.some((column) => settings?.[column] !== stored?.[column]);
  return { settings, changed, failure, saving, load, change, save };
};
