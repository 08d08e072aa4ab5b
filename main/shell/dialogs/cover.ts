import type { PageElement, PageScope } from './page-elements.ts';

/** Keeps the page from being worked in while the system asks for a file. Both run in the page. */
export function coverPage(): void {
  const page = globalThis as unknown as PageScope & { shellCover?: PageElement };
  const host = page.document.createElement('div');
  const cover = page.document.createElement('dialog');
  cover.setAttribute('aria-label', 'Choosing a file');
  cover.setAttribute('style', 'all: unset; position: fixed; inset: 0; background: var(--shade, #000b); cursor: wait');
  cover.addEventListener('cancel', (event) => event.preventDefault());
  host.attachShadow({ mode: 'closed' }).append(cover);
  page.document.body.append(host);
  cover.showModal();
  page.shellCover = host;
}

export function uncoverPage(): void {
  const page = globalThis as unknown as { shellCover?: PageElement };
  page.shellCover?.remove();
  delete page.shellCover;
}
