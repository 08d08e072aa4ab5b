/*
 * Mirrors the state of the remote from three events of the core, subscribed once on mount and
 * released on unmount. A second effect draws the QR code whenever the address changes.
 */
import { useEffect, useState } from 'react';
import { errorMessage } from '../../../../../lib/common/error-message.ts';

/** The remote as the core last told of it; without an address it is off. */
export const useRemote = () => {
  const [access, setAccess] = useState<{ url: string; pin: string } | null>(null);
  const [picture, setPicture] = useState<string | null>(null);
  const [wrongPins, setWrongPins] = useState(0);
  // The drawing depends on this string and not on the access object, so news with the same address
  // does not draw the code again.
  const url = access?.url;

  useEffect(() => {
    const stops = [
      coreAPI.remote.onInfo(setAccess),
      coreAPI.remote.onStopped(() => {
        setAccess(null);
        setWrongPins(0);
      }),
      coreAPI.remote.onPinFailures(({ count }) => setWrongPins(Number(count) || 0)),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, []);

  useEffect(() => {
    setPicture(null);
    if (!url) return;
    // Drops a drawing that arrives after its address has changed or gone, which would otherwise
    // show an outdated code.
    let current = true;
    coreAPI.system.getQRDataURL(url, { width: 220, margin: 1 }).then(
      (drawn) => current && setPicture(drawn),
      (error) => console.error('The QR code of the remote could not be drawn:', errorMessage(error)),
    );
    return () => {
      current = false;
    };
  }, [url]);

  return { access, picture, wrongPins };
};
