// Holds the chapters of the user guide against the application's sources: node scripts/guide/index.ts [CHAPTER...]
import { existsSync, globSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { fileNameOf } from '../../lib/common/guide/chapters.ts';
import { readApplication } from './application.ts';
import { type Chapter, type Fault, readChapter } from './chapter.ts';
import { chapterFaults } from './check.ts';
import { EXCEPTIONS } from './exceptions.ts';
import { OUTLINE } from './outline.ts';
import { readSource, root } from './sources.ts';
import type { Tie } from './ties.ts';

const FOLDER = 'docs/user-guide';

/**
 * Sorted, because the order in which a glob finds files is not to be relied on.
 */
const files = globSync(`${FOLDER}/*`, { cwd: root }).sort();
const chapters = files.map((file) => readChapter(file, readSource(file)));
const missing = Object.keys(OUTLINE)
  .filter((name) => !chapters.some((chapter) => chapter.name === name))
  .map((name): Fault => ({ file: `${FOLDER}/${name}.md`, message: 'This chapter is missing.' }));
const application = readApplication();

/**
 * A chapter without a file of figures has no ties, which is no fault. The path becomes a URL
 * because `import` does not accept an absolute Windows path.
 */
const tiesOf = async (file: string): Promise<readonly Tie[]> =>
  existsSync(join(root, file)) ? (await import(pathToFileURL(join(root, file)).href)).figures : [];

const faultsOf = async (chapter: Chapter): Promise<readonly Fault[]> => {
  const tiesFile = `scripts/guide/figures/${chapter.name}.ts`;
  // All chapters go along, even when only one is checked, since its links may lead to sections of
  // the others.
  return chapterFaults(chapter, { chapters, application, ties: await tiesOf(tiesFile), tiesFile });
};

/** Exceptions that no chapter needs any more. */
const idleExceptions = (): readonly Fault[] =>
  Object.keys(EXCEPTIONS)
    .filter(
      (words) =>
        !chapters.some(
          ({ file, passages }) => words.startsWith(`${file}#`) || passages.some(({ text }) => text.includes(words)),
        ),
    )
    .map((words) => ({ file: 'scripts/guide/exceptions.ts', message: `No chapter says "${words}" any more.` }));

const report = (faults: readonly Fault[]) => {
  const lines = faults
    .toSorted((a, b) => a.file.localeCompare(b.file) || (a.line ?? 0) - (b.line ?? 0))
    .map(({ file, line, message }) => `${file}${line ? `:${line}` : ''}: ${message}`);
  // Two links with the same ending are each reported at every line that has it, so equal lines do
  // occur; the set prints them once.
  for (const line of new Set(lines)) console.error(line);
  // Setting the code instead of exiting lets the output finish. A later call without faults leaves
  // it at 1.
  if (faults.length) process.exitCode = 1;
};

const named = process.argv.slice(2);
if (named.length) {
  const chosen = chapters.filter(({ file }) => named.some((name) => file.startsWith(fileNameOf(name))));
  if (!chosen.length) report([{ file: FOLDER, message: `There is no chapter ${named.join(' ')}.` }]);
  report((await Promise.all(chosen.map(faultsOf))).flat());
} else {
  // Missing chapters and idle exceptions concern the guide as a whole, so only a run without names
  // reports them.
  report([...missing, ...(await Promise.all(chapters.map(faultsOf))).flat(), ...idleExceptions()]);
}
