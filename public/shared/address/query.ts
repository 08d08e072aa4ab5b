/** Changes the query in place, without a step in the history. `keep` says whether the part after "#" stays. */
export const changeQuery = (change: (query: URLSearchParams) => void, keepFragment: boolean) => {
  try {
    const address = new URL(location.href);
    change(address.searchParams);
    if (!keepFragment) address.hash = '';
    history.replaceState(history.state, '', address.href);
    return true;
  } catch {
    return false;
  }
};
