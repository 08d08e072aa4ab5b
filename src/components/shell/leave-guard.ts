type LeaveGuard = () => boolean;

let guard: LeaveGuard | null = null;

/** Lets a screen with unsaved edits be asked before it is left. Answers how to take the guard back. */
export const setLeaveGuard = (mayLeave: LeaveGuard) => {
  guard = mayLeave;
  return () => {
    // A late clean-up must not take away the next screen's guard.
    if (guard === mayLeave) guard = null;
  };
};

export const mayLeavePage = (): boolean => {
  try {
    return guard?.() ?? true;
  } catch {
    return true;
  }
};
