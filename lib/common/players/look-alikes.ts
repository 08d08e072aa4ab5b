/** A code in capitals as it was most likely meant: who reads one off a screen takes a zero for an O, and a one for an I or an L. */
export const withDigits = (code: string): string => code.replace(/O/g, '0').replace(/[IL]/g, '1');
