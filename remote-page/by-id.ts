/** An element of the page's markup, all of which is there once the script runs. */
export const byId = <Kind extends HTMLElement = HTMLElement>(id: string) => document.getElementById(id) as Kind;
