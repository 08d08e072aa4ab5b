import { useCallback, useEffect, useState } from 'react';
import { type MissingPictures, missingPictures } from './picture-notice.ts';

/** All console windows share it, so one press on Hide holds in each of them. */
const KEY = 'picture_notice_hidden';

const stored = (): MissingPictures | null => {
  try {
    const value: unknown = JSON.parse(localStorage.getItem(KEY) ?? 'null');
    return typeof value === 'object' && value !== null ? missingPictures(value) : null;
  } catch {
    return null;
  }
};

/** The pictures whose notice the host has put away, and how to change that. */
export const useHiddenNotice = () => {
  const [hidden, setHidden] = useState(stored);

  useEffect(() => {
    const follow = ({ key }: StorageEvent) => key === KEY && setHidden(stored());
    addEventListener('storage', follow);
    return () => removeEventListener('storage', follow);
  }, []);

  const hide = useCallback((pictures: MissingPictures | null) => {
    setHidden(pictures);
    try {
      if (pictures) localStorage.setItem(KEY, JSON.stringify(pictures));
      else localStorage.removeItem(KEY);
    } catch {
      // It holds for this window at least.
    }
  }, []);

  return [hidden, hide] as const;
};
