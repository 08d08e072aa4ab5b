/** Starts the whole page anew, so that everything in it follows a changed switch; the host stays on this screen. */
export const reloadOn = (path: string) => {
  history.replaceState(path, '');
  location.reload();
};

/** Where the console opens: at Home, but for a reload that keeps its screen. */
export const firstPath = (): string => {
  const kept: unknown = history.state;
  history.replaceState(null, '');
  return typeof kept === 'string' ? kept : '/';
};
