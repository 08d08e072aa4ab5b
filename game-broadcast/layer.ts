/** One of the layers that `index.html` stacks. */
export const layer = <Kind extends HTMLElement = HTMLElement>(id: string): Kind => {
  const element = document.getElementById(id);
  if (!element) throw new Error(`The page has no layer "${id}"`);
  return element as Kind;
};
