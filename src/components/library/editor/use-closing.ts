import { useEffect, useRef, useState } from 'react';

/** Closes the window. When the host does so by its frame and something would be lost, they are asked first. */
export const useClosing = (wouldLose: boolean) => {
  const [asking, setAsking] = useState(false);
  const decided = useRef(false);

  useEffect(() => {
    if (!wouldLose) return;
    const ask = (event: BeforeUnloadEvent) => {
      if (decided.current) return;
      event.preventDefault();
      setAsking(true);
    };
    addEventListener('beforeunload', ask);
    return () => removeEventListener('beforeunload', ask);
  }, [wouldLose]);

  const close = () => {
    decided.current = true;
    window.close();
  };
  return { asking, stay: () => setAsking(false), close };
};
