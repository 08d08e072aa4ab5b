import { createElement, type MouseEvent, type ReactNode } from 'react';
import type { GuideInline } from '../../../lib/common/guide/inline.ts';

export type FollowLink = (href: string) => void;

/** Whichever button or key follows a link, the console's own window stays where it is. */
const handlersOf = (href: string, onFollow: FollowLink) => ({
  onClick: (event: MouseEvent) => {
    event.preventDefault();
    onFollow(href);
  },
  onAuxClick: (event: MouseEvent) => {
    event.preventDefault();
    if (event.button === 1) onFollow(href);
  },
});

const drawInline = (inline: GuideInline, onFollow: FollowLink): ReactNode => {
  switch (inline.t) {
    case 'text':
      return inline.v;
    case 'code':
      return <code className="rounded-small bg-pressed px-1.5 py-0.5 font-mono text-small">{inline.v}</code>;
    case 'b':
      return withInlines('strong', {}, inline.c, onFollow);
    case 'i':
      return withInlines('em', {}, inline.c, onFollow);
    case 'link': {
      const { href, c } = inline;
      const className = 'text-accent-ink underline decoration-1 underline-offset-4 hover:decoration-2';
      return withInlines('a', { href, className, draggable: false, ...handlersOf(href, onFollow) }, c, onFollow);
    }
  }
};

/** An element with its text. The text never changes its order, so that no part of it needs a key. */
export const withInlines = (tag: string, properties: object, inlines: readonly GuideInline[], onFollow: FollowLink) =>
  createElement(tag, properties, ...inlines.map((inline) => drawInline(inline, onFollow)));
