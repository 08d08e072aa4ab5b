/** The phone calls that wait for the host. */
import type { RemoteSnapshot } from '../lib/common/remote/snapshot.ts';
import { byId } from './by-id.ts';
import { createCallRow } from './call-row.ts';
import { drawClear, followClear } from './clear-calls.ts';
import { sendCommand } from './presses.ts';

export const callsPanel = byId('calls-panel');
const banner = byId('calls-banner');
const count = byId('calls-count');
const pause = byId('pause-for-call');
const list = byId('call-list');

const rows = new Map<string, ReturnType<typeof createCallRow>>();

const countLine = (calls: number) => {
  if (calls === 0) return 'No calls waiting. Clear & Close closes the Bingo Calls window on the laptop.';
  return calls === 1 ? '1 call waiting' : `${calls} calls waiting`;
};

const drawRows = (calls: RemoteSnapshot['calls'], checking: boolean) => {
  const waiting = new Set(calls.map(({ callId }) => callId));
  for (const [callId, { element }] of rows) {
    if (waiting.has(callId)) continue;
    element.remove();
    rows.delete(callId);
  }
  for (const call of calls) {
    const row = rows.get(call.callId) ?? createCallRow(call.callId);
    rows.set(call.callId, row);
    row.draw(call, checking);
    // The oldest come first, so a new one belongs at the end.
    if (!row.element.isConnected) list.append(row.element);
  }
};

export const drawCalls = ({ calls, check, clearOffered }: RemoteSnapshot, playing: boolean) => {
  const finished = !!check && !check.busy;
  // A verdict takes their place, as on the laptop.
  callsPanel.hidden = finished || !(calls.length > 0 || clearOffered);
  banner.textContent = calls.length > 0 ? 'BINGO CALLED' : 'BINGO CALLS';
  count.textContent = countLine(calls.length);
  pause.hidden = calls.length === 0;
  // Its place stays: the next tap would land on a call.
  pause.classList.toggle('unseen', !playing);
  drawRows(calls, !!check?.busy);
  drawClear(calls.length, { allowed: !callsPanel.hidden && !check?.busy });
};

export const followCalls = () => {
  pause.addEventListener('click', () => sendCommand({ action: 'pause' }));
  followClear();
};
