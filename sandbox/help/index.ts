import { Refusal } from '../../lib/http/refusal.ts';
import { type Routes, text } from '../routes.ts';
import { HELP_SECTIONS, type HelpSection } from './sections.ts';

/** They stand in every question. */
const EMPTY_WORDS = new Set(
  'about and are can does for from have how mean not that the this what when where why with you'.split(' '),
);

/** Words by their beginnings, so that "printing" finds "print". */
const wordsOf = (words: string): Set<string> =>
  new Set(
    (words.toLowerCase().match(/[a-z]{3,}/g) ?? [])
      .filter((word) => !EMPTY_WORDS.has(word))
      .map((word) => word.slice(0, 5)),
  );

/** A word in the heading says more than one in the text. */
const likeness = (question: ReadonlySet<string>, { title, text }: HelpSection): number =>
  3 * question.intersection(wordsOf(title)).size + question.intersection(wordsOf(text)).size;

const LEAST_LIKENESS = 3;

const bestSection = (question: string): HelpSection | undefined => {
  const asked = wordsOf(question);
  const [best] = HELP_SECTIONS.map((section) => ({ section, score: likeness(asked, section) })).sort(
    (a, b) => b.score - a.score,
  );
  return best && best.score >= LEAST_LIKENESS ? best.section : undefined;
};

/** The help assistant. It understands nothing: it answers with the section that has most of the question's words. */
export const helpRoutes: Routes = {
  'GET /kb/status': (call) => {
    call.signedIn();
    return { available: true };
  },

  'POST /kb/ask': (call) => {
    call.signedIn();
    const question = text(call.body.question);
    if (!question) throw new Refusal(400, 'Ask a question.');
    const section = bestSection(question);
    if (!section) return { answer: 'The guides say nothing about that.', sources: [], answered: false };
    const { title } = section;
    return { answer: section.text, sources: [{ slug: title, title }], answered: true };
  },
};
