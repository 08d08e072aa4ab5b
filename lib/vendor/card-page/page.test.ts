/*
 * Renders whole pages through renderCardsHtml and checks the HTML string with counts and patterns,
 * so no browser or PDF is involved. Fixture helpers build a grid, wrap it in a card and render it,
 * and each test then picks squares, coordinates or attributes out of the markup. Nothing is shared
 * between tests. Because the markup is matched literally, a change in attribute order or number
 * format fails tests even where the print looks the same.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type CardPage, type PageCell, renderCardsHtml } from './index.ts';

/**
 * Keys of `change` are row digit then column digit, so '01' is the second square of the first row.
 * The `in` test lets a key set to undefined leave a hole instead of getting the default square.
 */
const gridOf = (size: number, change: Record<string, PageCell | undefined> = {}) =>
  Array.from({ length: size }, (_, row) =>
    Array.from({ length: size }, (_, column) => {
      const place = `${row}${column}`;
      return place in change ? change[place] : { id: place, title: `Title ${place}`, artist: `Artist ${place}` };
    }),
  );
const card = (size = 4, change = {}, cardNumber = 7) => ({ cardNumber, grid: gridOf(size, change) });
/**
 * `page` is spread last, so a test that passes its own `content` replaces this one whole and must
 * repeat `displayOption`.
 */
const render = (page: CardPage) => renderCardsHtml({ content: { displayOption: 'Artist - Title' }, ...page });
/**
 * A pattern given here must have no capture groups, as split would add their matches to the
 * pieces.
 */
const count = (html: string, part: string | RegExp) => html.split(part).length - 1;
/**
 * Finds ordinary squares only: a free word has the class `freetxt`, so a 5 by 5 card with one
 * yields 24.
 */
const squares = (html: string) =>
  Array.from(html.matchAll(/<div class="cell ws".*?<\/div><\/div>/g), ([square]) => square);

test('two cards to a sheet, with a fold line on each', () => {
  const html = render({ cards: [card(), card(), { cardNumber: 3, grid: JSON.stringify(gridOf(4)) }] });
  assert.equal(count(html, '<section class="page">'), 2);
  // Half of A4's height, 841.89 / 2. The second sheet holds a single card and still gets its fold
  // line.
  assert.equal(count(html, 'M0 420.945H595.28'), 2);
  assert.equal(count(html, 'class="num"'), 3);
  assert.equal(count(render({}), '<section'), 0);
});

test('squares stand where printed cards have always had them', () => {
  const first = (size: number, paper?: string) =>
    render({ cards: [card(size)], paper })
      .match(/M15 85h([\d.]+)v([\d.]+)h/)
      ?.slice(1);
  // Widths share the sheet less 30 pt: (595.28 - 30) / 3 = 188.427.
  assert.deepEqual(first(3), ['188.427', '104']);
  assert.deepEqual(first(4), ['141.32', '78']);
  assert.deepEqual(first(5), ['113.056', '62']);
  // Paper names are case-sensitive: 'letter' falls back to A4, 565.28 / 6 = 94.213, whereas
  // 'Letter' below gives (612 - 30) / 4 = 145.5.
  assert.deepEqual(first(6, 'letter'), ['94.213', '52']);
  assert.deepEqual(first(4, 'Letter'), ['145.5', '75']);
  assert.match(
    render({ cards: [card(5)] }),
    /left:20pt;top:85pt;width:103.056pt;height:62pt"><div class="artist" dir="auto" style="font-size:9pt"/,
  );
});

test('a damaged card fails the page by its number; a missing square prints empty', () => {
  for (const grid of [gridOf(2), gridOf(7), [[], [], {}], { length: 4000 }, null]) {
    assert.throws(() => render({ cards: [{ cardNumber: 7, grid }] }), {
      message: 'Card 7 is damaged and cannot be printed. Generate the cards again.',
    });
  }
  // assert.throws matches a pattern against the error as a string, hence the leading "Error: ".
  assert.throws(() => render({ cards: [{ grid: [] }] }), /^Error: Card is damaged/);
  assert.throws(() => render({ cards: [{ grid: '{' }] }), SyntaxError);
  const [short = []] = gridOf(4);
  const html = render({ cards: [{ grid: [short.slice(0, 1), ...gridOf(4).slice(1)] }] });
  assert.equal(squares(html).length, 16);
});

test('the free square: a picture, a star or a word', () => {
  // Only the centre square with a null id counts as free; the one at 11 shares its title but stays
  // a song.
  const cards = [card(5, { 22: { id: null, title: 'FREE' }, 11: { id: 'song', title: 'FREE' } })];
  const theme = (free: object) => ({ print: { free } });
  const freeSpace = 'data:image/png;base64,AA';
  const word = render({ cards });
  assert.match(word, /<div class="freetxt ws"[^>]*><div class="free" dir="auto" style="font-size:14pt">FREE</);
  assert.equal(squares(word).length, 24);
  const star = render({ cards, theme: theme({ fallback: 'star', fillOpacity: 0.5 }) });
  // 297.64 is half of 595.28: the star's first point lies on the sheet's vertical centre line.
  assert.match(star, /fill="#d4af37" fill-opacity="0.5"\/><polygon points="297.64,[\d.]+ /);
  const pictured = render({ cards, theme: theme({ fallback: 'star' }), assets: { images: { freeSpace } } });
  assert.equal(count(pictured, '<polygon') + count(pictured, 'class="freetxt'), 0);
  assert.equal(count(pictured, 'data-img="freeSpace"'), 1);
  const strict = render({ cards, isFreeCell: (cell) => cell?.id === '__free__' });
  assert.equal(squares(strict).length, 25);
});

test('the language decides the form of Han characters', () => {
  const languages = ['ja-JP', 'ko', 'zh-TW', 'zh_hk', 'zh-CN', 'zh', 'de-DE', undefined];
  const pages = languages.map((locale) => render({ locale }).match(/<html lang="([^"]+)"/)?.[1]);
  assert.deepEqual(pages, ['ja', 'ko', 'zh-Hant', 'zh-Hant', 'zh-Hans', 'zh-Hans', 'en', 'en']);
  const texts = {
    '00': { id: 'a', title: '漢字かな' },
    '01': { id: 'b', title: '부산' },
    '02': { id: 'c', title: '漢字' },
  };
  const [kana, hangul, han] = squares(render({ cards: [card(4, texts)], locale: 'zh-TW' }));
  assert.match(kana ?? '', / lang="ja"/);
  assert.match(hangul ?? '', / lang="ko"/);
  // Han characters alone could be either language, so the square carries no `lang` and inherits
  // the page's zh-Hant.
  assert.doesNotMatch(han ?? '', / lang=/);
});

test('text is only ever text', () => {
  const bad = `</script><img src=x onerror="alert('1')">&`;
  const html = render({
    cards: [card(4, { '00': { id: 'a', title: bad, artist: bad } })],
    content: { playlistName: bad, headerText: bad, displayOption: 'Artist - Title' },
    theme: { print: { title: { family: "x';}</style>" }, free: { text: bad } } },
    assets: {
      images: { logo: `data:image/svg+xml,${bad}`, image2: `https://example.com/${bad}` },
      fonts: { regular: `data:font/ttf;base64,AA)}${bad}` },
    },
    songList: [{ artist: bad, title: bad }],
    nonce: `"><script>${bad}`,
    locale: bad,
  });
  assert.equal(count(html, '<script'), 1);
  assert.equal(count(html, '</script>'), 1);
  assert.equal(count(html, 'onerror="'), 0);
  assert.equal(count(html, 'data-img="image2"'), 0);
  // The nonce handed in has characters that are refused, so 16 random bytes replace it, 24
  // characters in base64. Policy and script element must carry the same one, or the browser would
  // not run the script.
  const [, rule = '', nonce] = html.match(/script-src 'nonce-([^']+)'.*<script nonce="([^"]+)"/s) ?? [];
  assert.equal(rule, nonce);
  assert.match(rule, /^[A-Za-z0-9+/=]{24}$/);
});

test('each emoji is whole in a box of its own; plain symbols are text', () => {
  const [square = ''] = squares(render({ cards: [card(4, { '00': { id: 'a', title: '👍🏽™👩‍👧🇬🇧♥1️⃣' } })] }));
  const boxed = Array.from(square.matchAll(/<span class="emo">(.*?)<\/span>/g), ([, emoji]) => emoji);
  assert.deepEqual(boxed, ['👍🏽', '👩‍👧', '🇬🇧', '1️⃣']);
});

test('a second picture takes the place of a missing logo, and each picture is carried once', () => {
  const picture = (name: string) => `data:image/png;base64,${name}`;
  const left = (images: object) =>
    render({ cards: [card(), card()], assets: { images } }).match(/data-img="image2" alt="" style="left:(\d+)pt/)?.[1];
  assert.equal(left({ image2: picture('AA') }), '15');
  assert.equal(left({ image2: picture('AA'), logo: picture('BB') }), '85');
  // Both cards show the logo, yet its data stands once, in the script's IMAGES; the picture
  // elements refer to it by key.
  assert.equal(count(render({ cards: [card(), card()], assets: { images: { logo: picture('LOGO') } } }), 'LOGO'), 1);
});
