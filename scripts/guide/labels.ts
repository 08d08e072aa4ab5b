/** Bold words, paths and quoted messages of a chapter against what the application says. */
import type { Application } from './application.ts';
import type { Chapter, Fault } from './chapter.ts';
import { EXCEPTIONS } from './exceptions.ts';
import { isMarked, type Mark, type Passage } from './passages.ts';

/**
 * Shared although it is global: `matchAll` works on a copy and leaves `lastIndex` alone, while
 * `test` or `exec` would move it.
 */
export const QUOTED = /"([^"]+)"/g;

const ARROW = /\s*→\s*/;

const isSentence = (words: string): boolean => /[.!?:]$/.test(words);

/** What the host reads on a screen, and not a sentence that is in bold because it matters. */
export const isLabel = ({ kind, text }: Mark): boolean => kind === 'b' && !isSentence(text);

const listed = (texts: readonly string[]): string =>
  texts.length ? `It has ${texts.map((text) => `"${text}"`).join(', ')}.` : 'It has nothing like it.';

/**
 * First each step must exist, then each must lead to the next. "Settings → Screen Check" gives two
 * steps, and a label without an arrow is a path of one. Only the first unknown step is told, and
 * the order is not looked at until all are known. An exception must match the whole label, not a
 * step.
 */
const labelFaults = (chapter: Chapter, label: string, application: Application): readonly Fault[] => {
  if (label in EXCEPTIONS) return [];
  const steps = label.split(ARROW);
  const unknown = steps.find((step) => !application.isLabel(step));
  if (unknown !== undefined) {
    return chapter.fault(
      label,
      `**${unknown}** stands nowhere in the application. ${listed(application.nearest(unknown))}`,
    );
  }
  const wrong = application.wrongStep(steps);
  if (!wrong) return [];
  return chapter.fault(label, `**${wrong.on}** does not lead to **${wrong.step}**. ${listed(wrong.nearest)}`);
};

const quoteFaults = (chapter: Chapter, quote: string, { section, kind }: Passage, application: Application) => {
  // An exception for a section, written as file#id, excuses quotes in headings only; quotes in its
  // text are still checked.
  const isSpeech = kind === 'heading' && `${chapter.file}#${section}` in EXCEPTIONS;
  if (isSpeech || quote in EXCEPTIONS || application.isMessage(quote)) return [];
  return chapter.fault(quote, `"${quote}" is no message of the application. ${listed(application.nearest(quote))}`);
};

export const wordFaults = (chapter: Chapter, application: Application): readonly Fault[] => {
  // A set, so that a label used many times is checked once. Quotes are checked wherever they
  // stand, because a heading may be excused where a text is not.
  const labels = new Set<string>();
  const faults: Fault[] = [];
  for (const passage of chapter.passages) {
    for (const mark of passage.marks) if (isLabel(mark)) labels.add(mark.text);
    for (const { 1: quote = '', index } of passage.text.matchAll(QUOTED)) {
      // The place of the opening quotation mark decides whether the quote belongs to code.
      if (isMarked(passage, 'code', index)) continue;
      faults.push(...quoteFaults(chapter, quote, passage, application));
    }
    // Arrows in bold are left to `labelFaults`, which follows them as a path.
    for (const { index } of passage.text.matchAll(/→/g)) {
      if (isMarked(passage, 'b', index)) continue;
      faults.push(...chapter.fault(passage.text, 'A path stands in bold as a whole: **Settings → Screen Check**.'));
    }
  }
  return [...Array.from(labels).flatMap((label) => labelFaults(chapter, label, application)), ...faults];
};
