/*
 * Lists the waiting calls from callsStore, or shows the result of a check in the list's place
 * while there is one. Mounting starts followCalls, which feeds the store; the buttons then act
 * through checkCall, endCheck and clearCalls. The window itself only remembers whether it is
 * asking before a clear.
 */
import clsx from 'clsx';
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { addCall } from '../../../../lib/common/phone-game/waiting-calls.ts';
import { Button, ConfirmDialog } from '../../../ui/index.ts';
import { SoundEffectsBar } from '../../play/sounds/sound-effects-bar.tsx';
import { RelayStatusBanner } from '../relay-banner/relay-status-banner.tsx';
import { BingoCallRow } from './bingo-call-row.tsx';
import { BingoCheckResult } from './bingo-check-result.tsx';
import { callsStore, checkCall, clearCalls, endCheck, followCalls } from './calls-store.ts';
import { mayHaveWon, verdictOn } from './waiting-calls.ts';

/** Where the host checks who called bingo on their phone. */
export const BingoCallsWindow = () => {
  const { calls: waiting, known, checking, result } = useStore(callsStore);
  // Worked out again at each render from the store's full list, so that a call held back here can
  // appear once another one is dropped.
  const calls = waiting.reduce(addCall, []);
  // followCalls returns its own clean-up, which React runs on unmount; the empty list keeps the
  // effect from subscribing again at each render.
  useEffect(followCalls, []);
  const [asking, setAsking] = useState(false);
  // Calls without a list of verdicts count too. One call with a winning card, one still "reading"
  // and one with only losing cards make 2, so the host is asked first; at 0 the button clears at
  // once.
  const mayWin = calls.filter((call) => mayHaveWon(verdictOn(call, known))).length;
  return (
    <div className="@container flex h-full flex-col">
      <RelayStatusBanner />
      <header className="flex min-h-14 shrink-0 flex-wrap items-center justify-between gap-x-2 gap-y-1 border-line border-b px-4 py-2 @max-md:px-3">
        <h1 className="font-display text-heading @max-md:text-lead">Bingo Calls ({calls.length} pending)</h1>
        <Button size="compact" onClick={() => (mayWin > 0 ? setAsking(true) : clearCalls())}>
          Clear & Close
        </Button>
      </header>
      <div className="shrink-0 border-line border-b px-4 py-1 empty:hidden">
        <SoundEffectsBar />
      </div>
      <main
        tabIndex={-1}
        className={clsx(
          'min-h-0 flex-1 overflow-y-auto px-4 outline-none @max-md:px-3',
          !result && 'mb-(--message-line) border-line border-b',
        )}
      >
        {result && <BingoCheckResult result={result} onEnd={endCheck} />}
        {!result && calls.length === 0 && <p className="py-16 text-center text-muted">No pending bingo calls.</p>}
        {!result && calls.length > 0 && (
          <ul aria-label="Bingo Calls" className="flex flex-col gap-2 py-3">
            {calls.map((call) => (
              <BingoCallRow
                key={call.callId}
                call={call}
                verdict={verdictOn(call, known)}
                checking={checking === call.callId}
                disabled={checking !== null}
                onCheck={() => checkCall(call)}
              />
            ))}
          </ul>
        )}
      </main>
      <ConfirmDialog
        open={asking}
        title={mayWin === 1 ? 'Clear an unchecked call?' : `Clear ${mayWin} unchecked calls?`}
        confirm="Clear"
        destructive
        onConfirm={clearCalls}
        onCancel={() => setAsking(false)}
      />
    </div>
  );
};
