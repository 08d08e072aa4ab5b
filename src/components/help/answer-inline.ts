/** The marks within one line of an answer. */
export interface AnswerRun {
  /**
   * The value comes without its own marks; other marks inside it stay as characters.
   */
  readonly type: 'text' | 'strong' | 'em' | 'code';
  readonly value: string;
}

interface Found extends AnswerRun {
  /** Where the text behind its closing mark begins. */
  readonly end: number;
}

/**
 * Both ends of the line count as blank.
 */
const isBlank = (character: string | undefined) => character === undefined || /\s/.test(character);
const isWord = (character: string | undefined) => character !== undefined && /\w/.test(character);

/**
 * Looks for a mark's next place from a position that only grows, and so reads the line once, however many marks are in it
 * that belong to nothing.
 */
const nextPlace = (line: string, mark: string, counts: (at: number) => boolean = () => true) => {
  let place = 0;
  return (from: number): number => {
    // A place still ahead is given again without a search, and -1 stays, since nothing can turn up
    // further on.
    if (place < 0 || place >= from) return place;
    place = line.indexOf(mark, from);
    while (place >= 0 && !counts(place)) place = line.indexOf(mark, place + 1);
    return place;
  };
};

/**
 * The readers remember their places, so each line needs new ones, asked from left to right.
 */
const markReader = (line: string) => {
  const strongEnd = nextPlace(line, '**', (at) => !isBlank(line[at - 1]));
  const next = { '*': nextPlace(line, '*'), _: nextPlace(line, '_'), '`': nextPlace(line, '`') };

  const strong = (at: number): Found | null => {
    if (!line.startsWith('**', at) || isBlank(line[at + 2])) return null;
    // Begins one character late, so that something stands between the marks. In "**a**" the end is
    // 3, the value "a", and reading goes on at 5.
    const end = strongEnd(at + 3);
    return end < 0 ? null : { type: 'strong', value: line.slice(at + 2, end), end: end + 2 };
  };

  const emphasis = (at: number, mark: '*' | '_'): Found | null => {
    const touches = (character: string | undefined) => isWord(character) || character === mark;
    // A mark that touches a word in front opens nothing, which keeps 2*3*4 and snake_case_name
    // whole.
    if (touches(line[at - 1]) || isBlank(line[at + 1])) return null;
    const end = next[mark](at + 1);
    // Only the nearest mark is tried. Less than at + 2 means either none at all or nothing in
    // between.
    if (end < at + 2 || isBlank(line[end - 1]) || touches(line[end + 1])) return null;
    return { type: 'em', value: line.slice(at + 1, end), end: end + 1 };
  };

  const code = (at: number): Found | null => {
    const end = next['`'](at + 1);
    return end < at + 2 ? null : { type: 'code', value: line.slice(at + 1, end), end: end + 1 };
  };

  return (at: number): Found | null => {
    const mark = line[at];
    // Strong goes first, or its two stars would be tried as emphasis.
    if (mark === '*') return strong(at) ?? emphasis(at, mark);
    if (mark === '_') return emphasis(at, mark);
    return mark === '`' ? code(at) : null;
  };
};

export const parseAnswerInline = (line: string): readonly AnswerRun[] => {
  const read = markReader(line);
  const runs: AnswerRun[] = [];
  // Where the text not yet handed over begins. For "a *word*" the mark is found at 2, so "a " goes
  // out first, then "word", and this moves to 8.
  let textFrom = 0;
  for (let at = 0; at < line.length; ) {
    const found = read(at);
    if (!found) {
      at += 1;
      continue;
    }
    const { type, value, end } = found;
    if (at > textFrom) runs.push({ type: 'text', value: line.slice(textFrom, at) });
    runs.push({ type, value });
    at = end;
    textFrom = end;
  }
  // An empty line still gives one run, with empty text.
  if (textFrom < line.length || !runs.length) runs.push({ type: 'text', value: line.slice(textFrom) });
  return runs;
};
