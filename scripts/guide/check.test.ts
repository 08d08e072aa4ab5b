/*
 * Tries the checks of the guide on small chapters written in place, so that each expected fault
 * can be counted out by hand. Text goes through `chapterOf` into a chapter, a check turns that
 * into faults, and `told` flattens them to a line number and a message. Most tests bring their own
 * outline, ties or wording. The test of steps reads the real application instead, so a screen
 * renamed there can break it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { parseSync } from 'vite';
import { readApplication } from './application.ts';
import { type Fault, readChapter } from './chapter.ts';
import { figureFaults } from './figures.ts';
import { wordFaults } from './labels.ts';
import { linksFaults } from './links.ts';
import { textsIn, textsOfPage } from './readings.ts';
import type { Node } from './sources.ts';
import { structureFaults } from './structure.ts';
import { example, says, type Tie } from './ties.ts';
import { wordingOf } from './wording.ts';

/**
 * The name matters where chapters link to each other: a link finds `08-cards.md` by it.
 */
const chapterOf = (text: string, name = '04-home') => readChapter(`guide/${name}.md`, text);
/**
 * A fault without a line shows as "-", as in "- Outline: links to 5 are missing."
 */
const told = (faults: readonly Fault[]) => faults.map(({ line, message }) => `${line ?? '-'} ${message}`);

/**
 * This is parsed and never run, so `Icon` and `toast` need no definition. The backslashes keep the
 * inner template from being filled in here: `${count}` has to reach the parser as source.
 */
const SOURCE = parseSync(
  'a.tsx',
  `import x from './not this';
   type Not = 'nor this';
   const Add = ({ noun, count }) => (
     <p className="nor that" title={'Add ' + noun}>
       Press <b>Add</b> to see{' '}
       {count === 1 ? 'a song' : \`\${count} songs\`}.
       <Icon />
     </p>
   );
   const noun = 'Sound';
   toast({ title: 'Saved. Nothing is lost. Go on...' });`,
).program as unknown as Node;

test('texts are found as a screen puts them together', () => {
  const wording = wordingOf([
    ...textsIn(SOURCE),
    ...textsOfPage(
      '<h1 title="Your card">Call &amp; <b>win</b></h1><p>Now</p><p>New? <a>Sign in</a></p><b>⏭️ Skip to Next</b>',
    ),
  ]);
  // "Add Sound" is put together from 'Add ' and the one value that `noun` has in the source, which
  // is why "Add Elephants" fails. Capitals count, and an emoji in front of a label does not.
  // Import paths, types and class names are no text of a screen.
  const labels: [words: string, isThere: boolean][] = [
    ['Add Sound', true],
    ['Add Elephants', false],
    ['add Sound', false],
    ['Call & win', true],
    ['Your card', true],
    ['Sign in', true],
    ['Skip to Next', true],
    ['not this', false],
    ['nor this', false],
    ['nor that', false],
  ];
  for (const [words, isThere] of labels) assert.equal(wording.isLabel(words), isThere, words);
  // The count may stand as a number or as "…", but it cannot be left out, so "Press Add to see
  // songs" fails. One whole sentence of a longer message is enough; a piece of a sentence, as
  // "Nothing is", is not.
  const messages: [words: string, isThere: boolean][] = [
    ['Press Add to see a song', true],
    ['Press Add to see 12 songs.', true],
    ['Press Add to see … songs.', true],
    ['Press Add to see songs', false],
    ['Saved. Nothing is lost.', true],
    ['Nothing is lost', true],
    ['Go on', true],
    ['Nothing is', false],
  ];
  for (const [words, isThere] of messages) assert.equal(wording.isMessage(words), isThere, words);
  assert.deepEqual(wording.nearest('Your cards'), ['Your card']);
});

// The fault names the step that is not found and, as `on`, the step before it, whose screen was
// searched.
test('a step of a path stands on the screen that the step before it names', () => {
  const { wrongStep } = readApplication();
  assert.equal(wrongStep(['Settings', 'Screen Check']), undefined);
  const wrong = wrongStep(['Settings', 'Add Media']);
  assert.deepEqual([wrong?.on, wrong?.step], ['Settings', 'Add Media']);
});

test('bold words, paths and quotations that the application does not have', () => {
  // The stub finds no path wrong, which keeps this test to words and quotations.
  const application = { ...wordingOf(['Play Game', 'Saved']), wrongStep: () => undefined };
  const chapter = chapterOf(
    '# Home\n**Play Game** and **Play\nGames**, **a sentence.** "Saved", or\n"Saves", Home → Play Game and `"code"`.\n\n- **Play Games**',
  );
  assert.deepEqual(told(wordFaults(chapter, application)), [
    '2 **Play Games** stands nowhere in the application. It has "Play Game".',
    '6 **Play Games** stands nowhere in the application. It has "Play Game".',
    '4 "Saves" is no message of the application. It has "Saved".',
    '2 A path stands in bold as a whole: **Settings → Screen Check**.',
  ]);
});

test('every figure is held by what it comes from', () => {
  const faultsOf = (text: string, ...ties: readonly Tie[]) =>
    told(figureFaults(chapterOf(`# Home\n\n${text}`), ties, 'ties'));
  // In the first row the tie holds only the 5 of "last 5 games". The 7, 8 and 9 stand in code,
  // quotation marks and bold, which have checks of their own. "Five" and "1,000" show that a tie
  // accepts a number in words or with a comma.
  const held: [text: string, ...ties: Tie[]][] = [
    ['The last 5 games, `7`, "8 songs", **9 lives**, 5×5 squares.', says`last ${5} games`],
    ['Five games and 1,000 cards.', says`${5} games and ${1000} cards`],
    ['Card 117 of 200.', example`Card 117 of 200`],
    ['Write to help@maker.example.', says`to ${'help@maker.example'}`],
    ['| A | Starts as |\n|---|---|\n| B | Off |', says`B | ${'Off'}`],
  ];
  for (const [text, ...ties] of held) assert.deepEqual(faultsOf(text, ...ties), [], text);

  // A tie whose words are there with another figure is a fault of the chapter, at its line. A tie
  // whose words are missing altogether is a fault of the ties file, hence the "-". "Off" has no
  // digit, yet as a value in a table it needs a tie too.
  const loose: [text: string, ties: Tie[], fault: RegExp][] = [
    ['The last 6 games.', [says`last ${5} games`], /^3 The application says "last 5 games" here\.$/],
    ['No games.', [says`last ${5} games`], /^- "last 5 games" stands nowhere/],
    ['At 15 and 5.', [says`and ${5}`], /^3 Nothing holds "15"/],
    ['All twelve songs.', [], /^3 Nothing holds "twelve"/],
    ['See maker.example/help.', [], /^3 Nothing holds "maker.example\/help"/],
    ['| A | Starts as |\n|---|---|\n| B | Off |', [], /^5 Nothing holds "Off"/],
  ];
  for (const [text, ties, fault] of loose) {
    const faults = faultsOf(text, ...ties);
    // Exactly one: the wrong 6 of "last 6 games" must not be told a second time as a figure that
    // nothing holds.
    assert.equal(faults.length, 1, text);
    assert.match(faults[0] ?? '', fault);
  }
});

test('links lead somewhere and are called what they lead to', () => {
  const cards = chapterOf('# Cards\n\n## Print them', '08-cards');
  const home = chapterOf(
    `# Home
[Cards](08-cards.md), [Print them](08-cards.md#print-them), [Settings](20-settings.md#not-there-yet)

## Names
[Print](08-cards.md#print-them)
[Cards](08-cards.md#print)
[The deck](08-cards.md)
[Names](#names)
[Web](https://a.example)
[Old](03-old.md)`,
  );
  // The outline asks for a link to chapter 5, which `home` lacks, and that gives the last fault.
  // Chapter 20 is not among the chapters passed in and still raises none, while 03-old does.
  const outline = { title: 'Home', sections: 1, tables: 0, links: '8# 20# 5 3 #' };
  assert.deepEqual(told(linksFaults(home, outline, [home, cards])), [
    '5 This link is called "Print them" or "Cards".',
    '6 08-cards.md has no section "print". It has print-them.',
    '7 This link is called "Cards", or a part of it.',
    '9 "https://a.example" is no place in the guide; web addresses stand as text.',
    '10 There is no chapter 03-old.',
    '- Outline: links to 5 are missing.',
  ]);
});

test('a chapter has the parts of its outline, and no marks that the page does not know', () => {
  const outline = { title: 'Home', sections: 1, tables: 1, links: '' };
  // This chapter fits the outline exactly. Every row below makes one change to it, so its `from`
  // must stand in this text, or nothing is broken and the row fails.
  const whole = '# Home\nIt is for this.\n\n| A | B |\n|---|---|\n| 1 | 2 |\n\n## Questions\n\n### Why?\n\nSo.';
  assert.deepEqual(told(structureFaults(chapterOf(whole), outline)), []);
  const broken: [from: string, to: string, fault: RegExp][] = [
    ['# Home', '# House', /first line is "# Home"/],
    ['### Why?', '**Why?**', /last section holds questions/],
    ['## Questions', '', /level 2: 1, not 0/],
    ['So.', '> **Tip:** So.', /callouts: none, not tip/],
    ['| 2 |', '| `2|3` |', /longer or shorter/],
    ['So.', '#### So.', /would show "#### "/],
    ['So.', '```\nSo.', /would show "`"/],
    // What the formatter makes of *So.*
    ['So.', '_So._', /would show "_S"/],
  ];
  for (const [from, to, fault] of broken) {
    // One change can bring several faults, so they are joined and only the expected one is looked
    // for.
    assert.match(told(structureFaults(chapterOf(whole.replace(from, to)), outline)).join('\n'), fault, to);
  }
});
