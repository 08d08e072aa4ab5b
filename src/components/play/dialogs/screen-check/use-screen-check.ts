import { useCallback, useEffect, useRef, useState } from 'react';
import { errorMessage } from '../../../../../lib/common/error-message.ts';
import type { ScreenCheckReport } from '../../../../../lib/common/shell/screens.ts';
import { reviewOffer } from '../../night/move-offers.ts';
import { SCREEN_TEST_SECONDS } from '../../play-tables.ts';

/**
 * "testing": the test card is up. "asked": its time is over, and the host is asked what they saw. "fix": they did not see it,
 * or there was no screen to show it on.
 */
export type Stage = 'check' | 'testing' | 'asked' | 'seen' | 'fix';

/** What Screen Check knows and does while it is open. The core closes the test card by itself after the same seconds. */
export const useScreenCheck = (open: boolean) => {
  const [report, setReport] = useState<ScreenCheckReport | null>(null);
  const [stage, setStage] = useState<Stage>('check');
  const [secondsLeft, setSecondsLeft] = useState(0);
  const [busy, setBusy] = useState(false);
  const countdown = useRef<ReturnType<typeof setInterval>>(undefined);

  const read = useCallback(
    () =>
      coreAPI.screens.check().then(
        (report) => {
          setReport(report);
          reviewOffer(report);
        },
        (error) => console.error('The screens could not be read:', errorMessage(error)),
      ),
    [],
  );

  useEffect(() => {
    if (!open) return;
    setStage('check');
    read();
    const stopListening = coreAPI.screens.onChanged(read);
    return () => {
      stopListening();
      clearInterval(countdown.current);
      coreAPI.screens.closeTest();
    };
  }, [open, read]);

  const test = async () => {
    const { success } = await coreAPI.screens.test({ seconds: SCREEN_TEST_SECONDS });
    if (!success) {
      read();
      return setStage('fix');
    }
    let left = SCREEN_TEST_SECONDS;
    setSecondsLeft(left);
    setStage('testing');
    clearInterval(countdown.current);
    countdown.current = setInterval(() => {
      left -= 1;
      setSecondsLeft(left);
      if (left > 0) return;
      clearInterval(countdown.current);
      setStage('asked');
    }, 1000);
  };

  const answer = async (seen: boolean) => {
    clearInterval(countdown.current);
    await coreAPI.screens.closeTest();
    setStage(seen ? 'seen' : 'fix');
  };

  /** Whatever a move or a choice answers, the screens themselves tell what came of it. */
  const carryOut = async (work: () => Promise<unknown>) => {
    setBusy(true);
    try {
      await work();
    } catch (error) {
      console.error('Screen Check:', errorMessage(error));
    }
    setBusy(false);
    await read();
  };

  const checkAgain = () => {
    setStage('check');
    read();
  };

  return { report, stage, secondsLeft, busy, test, answer, carryOut, checkAgain };
};
