const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

export const escapeHtml = (value: unknown): string =>
  String(value ?? '').replace(/[&<>"']/g, (character) => ENTITIES[character] ?? '');

/** A character that is drawn as a picture; plain symbols such as ™ stay text. */
const EMOJI =
  /\p{Emoji_Presentation}|\p{Extended_Pictographic}(?:\uFE0F|\u200D|[\u{1F3FB}-\u{1F3FF}])|\u20E3|\p{Regional_Indicator}/u;

const characters = new Intl.Segmenter('en', { granularity: 'grapheme' });

/**
 * Escaped text with each emoji whole in a box of its own. An emoji is wider in print than on the screen where the text is
 * measured; the box gives it the same room in both.
 */
export const textHtml = (value: unknown): string => {
  const text = String(value ?? '');
  if (!EMOJI.test(text)) return escapeHtml(text);
  return Array.from(characters.segment(text), ({ segment }) =>
    EMOJI.test(segment) ? `<span class="emo">${escapeHtml(segment)}</span>` : escapeHtml(segment),
  ).join('');
};

/** JSON that no text in it can end the script element with. */
export const scriptJson = (value: unknown): string => JSON.stringify(value).replaceAll('<', '\\u003c');
