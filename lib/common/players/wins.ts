/** Printed card 12 and phone card 12 are two cards. */
export type CardKind = 'paper' | 'digital';

/** A win that a check has confirmed. */
export interface ConfirmedWin {
  cardNumber: number | null;
  patternType: string | null;
  customPatternId: string | null;
  source: CardKind;
}

/** A printed card that the host has checked and found to win. */
export interface ManualWin {
  cardNumber: number;
  patternType: string;
  customPatternId?: string | null;
  /** Whose card it is, when the host knows better than the claims do. */
  passId?: string | null;
}

/** `winId` is null while Player Passes are off: nothing is recorded then. */
export type ManualWinRecorded =
  { success: true; winId: string | null; alreadyRecorded?: true } | { success: false; error: string };
