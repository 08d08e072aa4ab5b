/** The views of a page are the sections of its `main`; one of them shows. */
export const showView = (id: string) => {
  for (const view of document.querySelectorAll<HTMLElement>('main > section')) view.hidden = view.id !== id;
  scrollTo(0, 0);
  // Where a screen reader goes on reading.
  const heading = document.querySelector<HTMLElement>(`#${id} h1`);
  heading?.setAttribute('tabindex', '-1');
  heading?.focus({ preventScroll: true });
};
