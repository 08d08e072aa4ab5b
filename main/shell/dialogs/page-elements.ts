/** The little of a page's document that the shell's own boxes are made of. */
export interface PageElement {
  textContent: string;
  append(...children: PageElement[]): void;
  setAttribute(name: string, value: string): void;
  addEventListener(type: string, listener: (event: PageEvent) => void, options?: { capture?: boolean }): void;
  removeEventListener(type: string, listener: (event: PageEvent) => void, options?: { capture?: boolean }): void;
  showModal(): void;
  close(): void;
  focus(): void;
  remove(): void;
}

export interface PageEvent {
  /** False when a script made the event up. */
  readonly isTrusted: boolean;
  stopPropagation(): void;
  preventDefault(): void;
}

export interface PageScope extends Pick<PageElement, 'addEventListener' | 'removeEventListener'> {
  readonly document: { readonly body: PageElement; createElement(name: string): PageElement };
}
