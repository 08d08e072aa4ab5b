/*
 * Turns indented list lines into a tree by recursion. Each call takes the items at one indent,
 * hands deeper items to a further call, and resumes at the line where that call stopped.
 */
import { type GuideInline, parseGuideInline } from './inline.ts';
import { indentOf, isBlank, isListItem, isOrderedItem, withoutMarker } from './lines.ts';

export interface GuideListItem {
  readonly content: readonly GuideInline[];
  readonly children: readonly GuideList[];
}

export interface GuideList {
  readonly t: 'list';
  readonly ordered: boolean;
  readonly items: readonly GuideListItem[];
}

/** Reads the list that begins at a line, and says which line comes after it. */
export const parseGuideList = (lines: readonly string[], start: number): { block: GuideList; next: number } => {
  const first = lines[start] ?? '';
  const indent = indentOf(first);
  const items: { text: string; children: GuideList[] }[] = [];
  let next = start;
  while (next < lines.length) {
    const line = lines[next] ?? '';
    const item = items.at(-1);
    if (isBlank(line)) {
      // A blank line is bridged only when an item at this indent or deeper follows at once, so two
      // blank lines end the list.
      const following = lines[next + 1] ?? '';
      if (!isListItem(following) || indentOf(following) < indent) break;
      next += 1;
    } else if (isListItem(line) && indentOf(line) === indent) {
      items.push({ text: withoutMarker(line), children: [] });
      next += 1;
    } else if (!item || indentOf(line) <= indent) {
      // A shallower item goes back to the caller, which may still take it: under "- a", an item
      // indented by 4 and then one indented by 2 become two child lists.
      break;
    } else if (isListItem(line)) {
      const nested = parseGuideList(lines, next);
      item.children.push(nested.block);
      next = nested.next;
    } else {
      item.text += ` ${line.trim()}`;
      next += 1;
    }
  }
  return {
    block: {
      t: 'list',
      ordered: isOrderedItem(first),
      // Joined first: bold words may run across the lines of an item.
      items: items.map(({ text, children }) => ({ content: parseGuideInline(text), children })),
    },
    next,
  };
};
