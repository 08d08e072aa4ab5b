import { Refusal } from '../../lib/http/refusal.ts';
import { type Routes, text } from '../routes.ts';
import { bestSection } from './guide.ts';
import { writeAnswer } from './write-answer.ts';

/** The help assistant. It understands nothing: it answers with the section of the guide that has most of the question's words. */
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
    return { answer: writeAnswer(section.blocks), sources: [{ slug: title, title }], answered: true };
  },
};
