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
      return createElement('strong', null, ...drawInlines(inline.c, onFollow));
    case 'i':
      return createElement('em', null, ...drawInlines(inline.c, onFollow));
    case 'link':
      return createElement(
        'a',
        {
          href: inline.href,
          draggable: false,
          className: 'text-accent-ink underline decoration-1 underline-offset-4 hover:decoration-2',
          ...handlersOf(inline.href, onFollow),
        },
        ...drawInlines(inline.c, onFollow),
      );
  }
};

/** The parts of a text never change their order: as children one by one they need no keys. */
export const drawInlines = (inlines: readonly GuideInline[], onFollow: FollowLink): readonly ReactNode[] =>
  inlines.map((inline) => drawInline(inline, onFollow));
