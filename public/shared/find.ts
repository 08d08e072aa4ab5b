/** An element of the page's own markup, which is read before the page's script runs. */
export const find = <Kind extends HTMLElement = HTMLElement>(id: string) => document.getElementById(id) as Kind;
