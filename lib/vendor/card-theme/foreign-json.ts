/** Far deeper than a theme, or a list of themes, goes. */
const DEEPEST = 32;

const endOfString = (text: string, start: number): number => {
  for (let end = text.indexOf('"', start + 1); end !== -1; end = text.indexOf('"', end + 1)) {
    let escapes = 0;
    while (text[end - 1 - escapes] === '\\') escapes += 1;
    if (escapes % 2 === 0) return end;
  }
  return text.length;
};

const nestsTooDeep = (text: string): boolean => {
  let depth = 0;
  for (let at = 0; at < text.length; at += 1) {
    const sign = text[at];
    if (sign === '"') at = endOfString(text, at);
    else if (sign === '{' || sign === '[') depth += 1;
    else if (sign === '}' || sign === ']') depth -= 1;
    if (depth > DEEPEST) return true;
  }
  return false;
};

/**
 * Parses a text from outside. One that nests without end is refused unread: at the size a theme file may have, it would hold
 * up everything else for many seconds.
 */
export const parseForeignJson = (text: string): unknown => {
  if (nestsTooDeep(text)) throw new SyntaxError('The text is nested too deep.');
  return JSON.parse(text);
};
