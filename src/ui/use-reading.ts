import { useCallback, useEffect, useState } from 'react';
import { errorMessage } from '../../lib/common/error-message.ts';

/**
 * What a screen reads from the core when it opens, and again by `reload`. The value is null until the first answer; a
 * failure stands until a reading succeeds. `read` is the same function at every render.
 */
export const useReading = <Value>(read: () => Promise<Value>) => {
  const [value, setValue] = useState<Value | null>(null);
  const [failure, setFailure] = useState<string | null>(null);

  const reload = useCallback(async () => {
    try {
      setValue(await read());
      setFailure(null);
    } catch (error) {
      setFailure(errorMessage(error));
    }
  }, [read]);

  useEffect(() => {
    reload();
  }, [reload]);

  return { value, setValue, failure, reload };
};
