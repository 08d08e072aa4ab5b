import { changeQuery } from '../../shared/address/query.ts';
import { redeem, takeToken } from '../../shared/pass/token.ts';
import { getDeviceId, keepPass } from '../../shared/storage/device.ts';

/** Without a Pass, whatever the reason, a player who is back from the hosted Player Pass site joins as a guest. */
export const redeemFromUrl = async () => {
  const token = takeToken();
  if (new URLSearchParams(location.search).has('nopass')) changeQuery((query) => query.delete('nopass'), true);
  const pass = token ? await redeem(token, getDeviceId()).catch(() => null) : null;
  if (pass && 'code' in pass) keepPass(pass.code, pass.name);
};
