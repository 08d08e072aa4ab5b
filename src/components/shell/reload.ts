interface Kept {
  readonly path: string;
  /** How far down the window the pressed control was. */
  readonly top: number;
}

let kept: Kept | null = null;
let reloading = false;

/** The page goes, but nobody leaves. */
export const isReloading = () => reloading;

/** Starts the whole page anew, so that everything in it follows a changed switch; the host stays at that switch. */
export const reloadOn = (path: string, control: Element) => {
  history.replaceState({ path, top: control.getBoundingClientRect().top } satisfies Kept, '');
  reloading = true;
  location.reload();
};

/** Where the console opens: at Home, but for a reload that keeps its screen. */
export const firstPath = (): string => {
  kept = history.state as Kept | null;
  history.replaceState(null, '');
  return kept?.path ?? '/';
};

/** After such a reload the control is where it was, with the focus. */
export const returnAfterReload = (control: HTMLElement) => {
  if (!kept) return;
  control.focus({ preventScroll: true });
  control.closest('main')?.scrollBy(0, control.getBoundingClientRect().top - kept.top);
  kept = null;
};
