import { randomBytes } from 'node:crypto';

/** Hands out texts that nobody can guess, each standing for a value for a while. */
export const createVouchers = <Value>(life: number) => {
  const issued = new Map<string, Value>();
  return {
    issue(value: Value): string {
      const voucher = randomBytes(24).toString('base64url');
      issued.set(voucher, value);
      setTimeout(() => issued.delete(voucher), life).unref();
      return voucher;
    },
    read: (voucher: unknown): Value | undefined => issued.get(String(voucher)),
    /** Reads it for the last time. */
    spend(voucher: unknown): Value | undefined {
      const value = issued.get(String(voucher));
      issued.delete(String(voucher));
      return value;
    },
  };
};
