/** A database edited by hand can hold these words as text. */
const NO_VALUE = ['null', 'undefined', 'nan', 'none'];

export const isUsableDeviceId = (value: unknown): value is string =>
  typeof value === 'string' && value.trim().length >= 8 && !NO_VALUE.includes(value.trim().toLowerCase());
