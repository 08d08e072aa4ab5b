/*
 * Runs a few small chapters through the index and the search built on it. The first three tests
 * share one index: its order and texts are checked first, then link lookup, then scores. The later
 * ones build tiny indexes of their own or call the highlighter directly, to pin down exact lengths
 * and positions.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { buildGuideIndex, chapterByFile, findAnchorChapter } from './chapters.ts';
import { buildGuideSearch, highlightHits } from './search.ts';

/**
 * The keys are out of order on purpose: the index has to sort them by file name.
 */
const chapters = buildGuideIndex({
  'docs/02-songs.md':
    'Before the title.\n# Songs\nYour *playlists* [hold](x.md) them.\n## Add songs\n### Formats\n- MP4\n  - MP3',
  'docs/01-home.md':
    '# Home\n## Café nights\n| Song | Who |\n|---|---|\n| Zoë | songs, songs |\n\n> ## Not a section\n> Inside.',
  'docs/10-plain.md': 'Nothing but text.\n## Formats',
});

test('chapters stand in the order of their files, each with its sections and their text', () => {
  assert.deepEqual(
    chapters.map(({ id, file, title, intro }) => [id, file, title, intro]),
    [
      ['home', '01-home.md', 'Home', ''],
      ['songs', '02-songs.md', 'Songs', ' Before the title. Your playlists hold them.'],
      ['10-plain', '10-plain.md', '10-plain', ' Nothing but text.'],
    ],
  );
  // A heading inside a callout opens no section; its words join the text of the section around it.
  assert.deepEqual(
    chapters.flatMap(({ sections }) => sections.map(({ chapterId, id, level, text }) => [chapterId, id, level, text])),
    [
      ['home', 'cafe-nights', 2, ' Song Who Zoë songs, songs Not a section Inside.'],
      ['songs', 'add-songs', 2, ''],
      ['songs', 'formats', 3, ' MP4 MP3'],
      ['10-plain', 'formats', 2, ''],
    ],
  );
});

test('a link finds its chapter, the one that is open first', () => {
  const [home, songs, plain] = chapters;
  // Also narrows the three from possibly undefined for the lines below.
  assert.ok(home && songs && plain);
  assert.equal(chapterByFile(chapters, '02-songs.md'), songs);
  assert.equal(chapterByFile(chapters, '02-Songs.md'), undefined);
  assert.equal(findAnchorChapter(chapters, 'formats', plain), plain);
  // Two chapters have a "formats" section; when the open one has none, the first in order wins.
  assert.equal(findAnchorChapter(chapters, 'formats', home), songs);
  assert.equal(findAnchorChapter(chapters, 'songs', home), songs);
  assert.equal(findAnchorChapter(chapters, 'not-a-section', home), undefined);
});

test('a search finds what has every word, the best first', () => {
  const search = buildGuideSearch(chapters);
  // Each word scores 10 for a hit in the title plus 1 per hit in the text: "song cafe" gets 3 for
  // "song" in the text and 10 for "cafe" in the title, so 13. Words of one letter are dropped,
  // which leaves "a  i" with nothing to look for.
  const queries: [query: string, found: string[]][] = [
    ['SONGS', ['songs/add-songs 10', 'songs/ 10', 'home/cafe-nights 2']],
    ['song cafe', ['home/cafe-nights 13']],
    ['zoë', ['home/cafe-nights 1']],
    ['lists', []],
    ['a  i', []],
    ['', []],
  ];
  for (const [query, found] of queries) {
    const results = search(query).map(({ chapter, section, score }) => `${chapter.id}/${section?.id ?? ''} ${score}`);
    // Both sides are sorted, so the ranking is not compared here but in the check of fifty parts
    // below.
    assert.deepEqual(results.sort(), found.sort(), query);
  }
  // The closing line gives Part 49 a second hit, so it leads with 2; the others tie at 1 and keep
  // chapter order until the default limit of 40.
  const many = buildGuideSearch(
    buildGuideIndex({
      'a.md': `# Many\n${Array.from({ length: 50 }, (_, i) => `## Part ${i}\nword`).join('\n')}\nword`,
    }),
  );
  assert.deepEqual(
    many('word').map(({ section }) => section?.title),
    ['Part 49', ...Array.from({ length: 39 }, (_, i) => `Part ${i}`)],
  );
  assert.equal(many('word', 2).length, 2);
});

test('a snippet begins with a word shortly before the first hit, and says where it is cut', () => {
  const snippetOf = (text: string) => buildGuideSearch(buildGuideIndex({ 'a.md': text }))('hit')[0]?.snippet;
  // The indexed text starts with a blank, which shifts each position by one: 58 letters put the
  // hit at 60, just near enough for no cut, and 175 letters after "hit " fill the 180 characters
  // exactly.
  const cases: [text: string, snippet: string][] = [
    [`${'a'.repeat(58)} hit`, `${'a'.repeat(58)} hit`],
    [`${'ab '.repeat(30)}hit`, `… ${'ab '.repeat(19)}hit`],
    [`${'a'.repeat(90)}-hit`, `… ${'a'.repeat(59)}-hit`],
    [`hit ${'a'.repeat(175)}`, `hit ${'a'.repeat(175)}`],
    [`hit ${'a'.repeat(176)}`, `hit ${'a'.repeat(175)} …`],
  ];
  for (const [text, snippet] of cases) assert.equal(snippetOf(text), snippet);
});

test('hits are marked on the letters of the text itself', () => {
  const marked = (text: string, query: string) =>
    highlightHits(text, query)
      .map(({ text, hit }) => (hit ? `[${text}]` : text))
      .join('');
  // The ligature and the fraction would grow when folded and push the mark off "café". Where
  // "playl" and "pl" begin at one place, the longer mark covers both.
  const cases: [text: string, query: string, marked: string][] = [
    ['The Café, cafés', 'cafe', 'The [Café], [café]s'],
    ['ﬁne İzmir ½ café', 'cafe', 'ﬁne İzmir ½ [café]'],
    ['play-list, playlist', 'list playl pl', '[pl]ay-[list], [playl]ist'],
    ['cafe', 'CAFÉ', '[cafe]'],
    ['a b', 'a', 'a b'],
  ];
  for (const [text, query, expected] of cases) assert.equal(marked(text, query), expected);
});
