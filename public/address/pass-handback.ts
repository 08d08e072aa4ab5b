import { getDeviceId, keepPass } from '../storage/device.ts';
import { isRecord, textOf } from '../storage/read.ts';
import { changeQuery } from './address-bar.ts';

const spend = async (token: string) => {
  const answer = await fetch('/api/claim/link', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ token, deviceId: getDeviceId() }),
  });
  const pass: unknown = answer.ok ? await answer.json() : null;
  const code = isRecord(pass) && pass.success === true && textOf(pass.code);
  if (code) keepPass(code, textOf((pass as Record<string, unknown>).displayName) ?? '');
};

/**
 * A player back from the hosted Player Pass site brings a token that is good once, so it leaves the address whatever comes of
 * it. Without a Pass they join as a guest.
 */
export const redeemFromUrl = async () => {
  const query = new URLSearchParams(location.search);
  const token = query.get('pt');
  if (query.has('pt') || query.has('nopass')) {
    changeQuery((kept) => {
      kept.delete('pt');
      kept.delete('nopass');
    }, true);
  }
  if (token) await spend(token).catch(() => {});
};
