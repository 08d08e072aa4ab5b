/** What the application's sources put on a screen, a gap standing for what only the running application knows. */
import { childrenOf, type Node } from './sources.ts';

export const GAP = '\0';

/** More ways to read a text than any screen has: what differs is then taken as a gap. */
const MOST_READINGS = 24;

const joined = (parts: readonly (readonly string[])[]): readonly string[] =>
  parts.reduce(
    (starts, part) => {
      const ends = starts.length * part.length > MOST_READINGS ? [GAP] : part;
      return starts.flatMap((start) => ends.map((end) => start + end));
    },
    [''],
  );

/** A text between tags: a line break in it is a space on the page, one at its ends is nothing. */
const shownText = (text: string): string => text.replace(/^\s*\n\s*|\s*\n\s*$/g, '').replaceAll(/\s*\n\s*/g, ' ');

const readingsOf = (node: Node): readonly string[] => {
  switch (node.type) {
    case 'Literal':
      return [typeof node.value === 'string' ? node.value : GAP];
    case 'TemplateLiteral':
      return joined(
        node.quasis.flatMap((quasi: Node, at: number) => {
          const filling = node.expressions[at];
          return [[quasi.value.cooked], ...(filling ? [readingsOf(filling)] : [])];
        }),
      );
    case 'BinaryExpression':
      return node.operator === '+' ? joined([readingsOf(node.left), readingsOf(node.right)]) : [GAP];
    case 'ConditionalExpression':
      return [...readingsOf(node.consequent), ...readingsOf(node.alternate)];
    case 'LogicalExpression':
      return [...(node.operator === '&&' ? [''] : readingsOf(node.left)), ...readingsOf(node.right)];
    case 'TSAsExpression':
    case 'TSSatisfiesExpression':
    case 'JSXExpressionContainer':
      return readingsOf(node.expression);
    case 'JSXText':
      return [shownText(node.value)];
    case 'JSXElement':
    case 'JSXFragment':
      return joined(node.children.map(readingsOf));
    case 'JSXEmptyExpression':
      return [''];
    default:
      return [GAP];
  }
};

const isText = (node: Node): boolean => {
  switch (node.type) {
    case 'Literal':
      return typeof node.value === 'string';
    case 'TemplateLiteral':
      return true;
    case 'BinaryExpression':
      return node.operator === '+';
    case 'JSXElement':
    case 'JSXFragment':
      return node.children.some((child: Node) => child.type === 'JSXExpressionContainer' || child.value?.trim());
    default:
      return false;
  }
};

/** Types, looks and the names of other sources are read by no host. */
const isUnseen = (node: Node): boolean =>
  node.type.startsWith('Import') ||
  /^TS(TypeAlias|Interface|TypeAnnotation|TypeParameter)/.test(node.type) ||
  (node.type === 'JSXAttribute' && node.name.name === 'className');

/** Every text below a node, whole and in its parts. */
export const textsIn = (node: Node): readonly string[] => {
  if (isUnseen(node)) return [];
  return [...(isText(node) ? readingsOf(node) : []), ...childrenOf(node).flatMap(textsIn)];
};

const INLINE_TAGS = /<\/?(?:a|b|br|code|em|i|span|strong)\b[^>]*>/g;
/** What stands alone between its tags, such as a link that looks like a button. */
const ELEMENT = /<(\w+)\b[^>]*>([^<]+)<\/\1>/g;
const SPOKEN = /\b(?:alt|aria-label|placeholder|title)="([^"]+)"/g;

/** The texts of a page that is written as one, whole and in their parts. */
export const textsOfPage = (html: string): readonly string[] => {
  const page = html.replaceAll(/<!--.*?-->|<(script|style)\b.*?<\/\1>/gs, '');
  const between = page.replaceAll(INLINE_TAGS, '').split(/<[^>]*>/);
  const parts = Array.from(page.matchAll(ELEMENT), ([, , text = '']) => text);
  const spoken = Array.from(page.matchAll(SPOKEN), ([, text = '']) => text);
  return [...between, ...parts, ...spoken].map((text) => text.replaceAll('&amp;', '&').replaceAll('&nbsp;', ' '));
};
