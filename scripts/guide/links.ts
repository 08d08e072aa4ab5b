/** Every link of a chapter: that it leads somewhere, is called what it leads to, and stands in the outline. */
import type { Chapter, Fault } from './chapter.ts';
import { type ChapterOutline, OUTLINE } from './outline.ts';
import type { Mark } from './passages.ts';

const TARGET = /^(?:(\d\d-[\w-]+)\.md)?(?:#([\w-]+))?$/;

const isPartOf = (label: string, title: string): boolean => title.toLowerCase().includes(label.toLowerCase());

/** What is wrong with a link, at each line where a link ends as it does. */
const faultOf = (chapter: Chapter, { text, href }: Mark, message: string): readonly Fault[] => {
  const end = `${text.split(' ').at(-1)}](${href})`;
  const places = chapter.lines.flatMap((line, at) => (line.includes(end) ? at + 1 : []));
  return (places.length ? places : [undefined]).map((line) => ({ file: chapter.path, line, message }));
};

const linkFaults = (chapter: Chapter, link: Mark, chapters: readonly Chapter[]) => {
  const { text: label, href = '' } = link;
  const [, name, anchor] = TARGET.exec(href) ?? [];
  if (!name && !anchor)
    return faultOf(chapter, link, `"${href}" is no place in the guide; web addresses stand as text.`);
  if (name && !OUTLINE[name]) return faultOf(chapter, link, `There is no chapter ${name}.`);
  const target = name ? chapters.find((other) => other.name === name) : chapter;
  const title = OUTLINE[name ?? chapter.name]?.title ?? '';
  if (!anchor)
    return isPartOf(label, title) ? [] : faultOf(chapter, link, `This link is called "${title}", or a part of it.`);
  // That a chapter is missing is told once, and not at each link.
  if (!target) return [];
  const section = target.sections.find(({ id }) => id === anchor);
  if (!section) {
    return faultOf(
      chapter,
      link,
      `${target.file} has no section "${anchor}". It has ${target.sections.map(({ id }) => id).join(', ')}.`,
    );
  }
  if (label === section.title || (name && isPartOf(label, title))) return [];
  return faultOf(chapter, link, `This link is called "${section.title}"${name ? ` or "${title}"` : ''}.`);
};

/** The chapters that are linked to, as the outline writes them. */
const targetsOf = (links: readonly Mark[]): readonly string[] => {
  const toSections = new Map<string, boolean>();
  for (const { href = '' } of links) {
    const number = `${Number.parseInt(href, 10) || ''}`;
    toSections.set(number, toSections.get(number) || href.includes('#'));
  }
  return Array.from(toSections, ([number, toSection]) => `${number}${toSection ? '#' : ''}`);
};

export const linksFaults = (
  chapter: Chapter,
  outline: ChapterOutline,
  chapters: readonly Chapter[],
): readonly Fault[] => {
  const links = chapter.passages.flatMap(({ marks }) => marks.filter(({ kind }) => kind === 'link'));
  const found = new Set(targetsOf(links));
  const wanted = new Set(outline.links.split(' '));
  const missing = Array.from(wanted.difference(found)).join(', ');
  const added = Array.from(found.difference(wanted)).join(', ');
  return [
    ...links.flatMap((link) => linkFaults(chapter, link, chapters)),
    ...(missing ? [{ file: chapter.path, message: `Outline: links to ${missing} are missing.` }] : []),
    ...(added ? [{ file: chapter.path, message: `Outline: there are no links to ${added}.` }] : []),
  ];
};
