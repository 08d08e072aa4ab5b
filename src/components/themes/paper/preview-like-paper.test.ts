/*
 * Checks that the on-screen preview of a card page wraps its text just as the printed page does.
 * One render answer feeds both sides: the console shows it in a frame, while the first html
 * rendered is also kept, its part names swapped for the base64 bytes, and loaded into a page of
 * its own. The same line reader then runs in both, and the two lists must be equal.
 */
import '../../../../test/support/user-data.ts';

import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Frame } from 'playwright-core';
import { renderThemePreview } from '../../../../main/cards/theme-previews.ts';
import { get, list } from '../../../../main/themes/index.ts';
import { openPage } from '../../../../test/support/browser.ts';
import { openConsolePage } from '../../../../test/support/core-api.ts';
import { openTestDatabase } from '../../../../test/support/database.ts';
import { until } from '../../../../test/support/until.ts';

/** The text of the card page as it stands there, line by line. */
const linesOf = (frame: Frame) =>
  frame.evaluate(async () => {
    // Letters are measured only once the page's own promise has settled. Where a page has none,
    // awaiting undefined just goes on.
    await (globalThis as { __cardsReady?: Promise<unknown> }).__cardsReady;
    const lines: string[] = [];
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const place = document.createRange();
    while (texts.nextNode()) {
      const text = texts.currentNode as Text;
      let last: number | undefined;
      for (let at = 0; at < text.length; at += 1) {
        place.setStart(text, at);
        place.setEnd(text, at + 1);
        // Collapsed white space has no box, so it adds nothing to a line.
        const [letter] = place.getClientRects();
        if (!letter) continue;
        // The first visible letter of a text node opens a line; after that only a jump of more
        // than half the letter's height does. With letters 12px high, a shift of 2px stays on the
        // line and one of 14px starts the next.
        if (last === undefined || Math.abs(letter.top - last) > letter.height / 2) lines.push('');
        last = letter.top;
        lines.push(lines.pop() + text.data.charAt(at));
      }
    }
    return lines;
  });

test('the preview breaks its lines where the paper does', async () => {
  openTestDatabase();
  const themed = { success: true, inPlayId: '', digitalRunning: false } as const;
  let printed = '';
  const { page } = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => ({ id: 'host', businessName: 'The Fox' }) as never },
    players: { isEnabled: () => false },
    themes: {
      list: () => ({ ...themed, ...list() }),
      get: (id) => ({ ...themed, ...get(id) }) as never,
      previewPlaylists: () => [],
      listFonts: () => ({ success: true, families: [] }),
      renderPreview: async (preview) => {
        const answer = await renderThemePreview(preview);
        if (!answer.success) return answer;
        // Paper has its fonts and pictures in the page itself.
        printed ||= answer.html.replace(/(?<=base64,)[0-9a-f]{64}/g, (name) => answer.parts[name]?.toBase64() ?? '');
        return answer;
      },
    },
  });
  await page.getByRole('link', { name: 'Card Themes' }).click();
  await page.getByText(/shrunk to fit|All text fits/).waitFor();
  const paper = await openPage();
  await paper.setContent(printed);
  const onPaper = await linesOf(paper.mainFrame());
  const preview = await until(() => page.frames().find((frame) => frame.parentFrame()), 'the preview');
  // Two empty pages would also be equal, so the paper must have lines enough to prove something.
  assert.ok(onPaper.length > 100, 'two cards of songs');
  assert.deepEqual(await linesOf(preview), onPaper);
});
