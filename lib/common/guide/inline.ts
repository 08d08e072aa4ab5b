/** A run of text within a line of the guide. */
export type GuideInline =
  | { readonly t: 'text'; readonly v: string }
  | { readonly t: 'code'; readonly v: string }
  | { readonly t: 'b'; readonly c: readonly GuideInline[] }
  | { readonly t: 'i'; readonly c: readonly GuideInline[] }
  | { readonly t: 'link'; readonly href: string; readonly c: readonly GuideInline[] };

/** Code, bold, italic, link: at each place the first that fits. */
const MARKED = /`([^`]+)`|\*\*(.+?)\*\*|\*([^*\s][^*]*?)\*|\[([^\]]+)\]\(([^)\s]+)\)/gs;

/** The marks in a line. What is no mark of the guide's own is text. */
export const parseGuideInline = (line: string): readonly GuideInline[] => {
  const inlines: GuideInline[] = [];
  let textFrom = 0;
  for (const match of line.matchAll(MARKED)) {
    const [whole, code, bold, italic, label = '', href = ''] = match;
    if (match.index > textFrom) inlines.push({ t: 'text', v: line.slice(textFrom, match.index) });
    textFrom = match.index + whole.length;
    if (code) inlines.push({ t: 'code', v: code });
    else if (bold) inlines.push({ t: 'b', c: parseGuideInline(bold) });
    else if (italic) inlines.push({ t: 'i', c: parseGuideInline(italic) });
    else inlines.push({ t: 'link', href, c: parseGuideInline(label) });
  }
  if (textFrom < line.length) inlines.push({ t: 'text', v: line.slice(textFrom) });
  return inlines;
};
