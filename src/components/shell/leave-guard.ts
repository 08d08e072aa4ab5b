import type { ComponentProps } from 'react';
import type { ConfirmDialog } from '../../ui/index.ts';

/** What the host is asked before a screen is left on which something would be lost. */
export type LeaveQuestion = Omit<ComponentProps<typeof ConfirmDialog>, 'open' | 'onConfirm' | 'onCancel'>;

type LeaveGuard = () => LeaveQuestion | null;

let guard: LeaveGuard | null = null;

/** Lets a screen with unsaved edits be asked before it is left. Answers how to take the guard back. */
export const setLeaveGuard = (questionNow: LeaveGuard) => {
  guard = questionNow;
  return () => {
    // A late clean-up must not take away the next screen's guard.
    if (guard === questionNow) guard = null;
  };
};

/** A guard that fails keeps nobody. */
export const leaveQuestion = (): LeaveQuestion | null => {
  try {
    return guard?.() ?? null;
  } catch {
    return null;
  }
};
