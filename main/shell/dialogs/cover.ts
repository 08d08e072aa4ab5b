import type { PageElement, PageScope } from './page-elements.ts';

/** Keeps the page from being worked in while the system asks for a file. Both run in the page. */
export function coverPage(): void {
  const page = globalThis as unknown as PageScope & { shellCover?: PageElement };
  const cover = page.document.createElement('dialog');
  cover.setAttribute('aria-label', 'Choosing a file');
  cover.setAttribute('style', 'all: unset; position: fixed; inset: 0; background: var(--shade, #000b); cursor: wait');
  // Only the system's chooser closes it, not a second press of Escape.
  cover.addEventListener('close', () => page.shellCover === cover && cover.showModal());
  page.document.body.append(cover);
  cover.showModal();
  page.shellCover = cover;
}

export function uncoverPage(): void {
  const page = globalThis as unknown as { shellCover?: PageElement };
  const cover = page.shellCover;
  delete page.shellCover;
  cover?.close();
  cover?.remove();
}
