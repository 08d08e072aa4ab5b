/*
 * Checks which picture a card page ends up with when several sources could supply it. The database
 * is opened afresh before each test, and small texts stand in for image bytes, so that an expected
 * data URL can be worked out with `base64`. Pictures of the settings are real files in the
 * temporary folder, because the code under test looks at the disk.
 */
import assert from 'node:assert/strict';
import { copyFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import { classicCopy, normaliseTheme } from '../../lib/vendor/card-theme/index.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { run } from '../database/index.ts';
import { cardHtmlAssets } from './page-assets.ts';

beforeEach(openTestDatabase);

const settings = (logo: string | null, second: string | null = null) => ({
  logo_image_file: logo,
  image_2_file: second,
});
/**
 * A path at which no file is expected, for settings that still name a picture after it has gone.
 */
const gone = join(tmpdir(), 'tavelo-test-gone.png');
const base64 = (text: string) => Buffer.from(text).toString('base64');

test("a theme's own pictures go before the settings', its picked ones before its saved ones", async () => {
  const { theme } = normaliseTheme({ id: 'gold', name: 'Gold', print: { logo: { image: 'logo' } } });
  run("INSERT INTO card_themes (id, name, json, created_at, updated_at) VALUES ('gold', 'Gold', '{}', 1, 1)");
  // Both rows belong to the same slot: the picked picture is kept beside the saved one under a
  // name ending in `:pending`.
  for (const [slot, data] of Object.entries({ logo: 'saved', 'logo:pending': 'picked' })) {
    run(
      "INSERT INTO card_theme_images (theme_id, slot, mime, data) VALUES ('gold', ?, 'image/png', ?)",
      slot,
      Buffer.from(data),
    );
  }
  // Without `pending` the picked row is ignored. There is no free-space picture either, since the
  // standard one belongs to the classic theme and this theme's id is `gold`.
  const { images } = await cardHtmlAssets(settings(gone), theme);
  assert.deepEqual(images, {
    logo: `data:image/png;base64,${base64('saved')}`,
    image2: undefined,
    cardBg: undefined,
    freeSpace: undefined,
  });
  const picked = await cardHtmlAssets(settings(gone), theme, { pending: ['logo'] });
  assert.equal(picked.images.logo, `data:image/png;base64,${base64('picked')}`);
});

test('a page does without a picture of the settings that has gone', async () => {
  const { images, fonts } = await cardHtmlAssets(settings(gone, gone), classicCopy());
  assert.deepEqual([images.logo, images.image2], [undefined, undefined]);
  assert.match(images.freeSpace ?? '', /^data:image\/png;base64,/);
  assert.match(fonts.bold ?? '', /^data:font\/ttf;base64,/);
});

test('a picture is typed by its ending and read again once it has changed', async () => {
  // The ending is in capitals to show that case does not matter, and the process id keeps
  // simultaneous runs from sharing a file.
  const logo = join(tmpdir(), `tavelo-test-${process.pid}.PNG`);
  const drawing = logo.replace('.PNG', '.tiff');
  writeFileSync(logo, 'one');
  copyFileSync(logo, drawing);
  const shown = async () => (await cardHtmlAssets(settings(logo, drawing), classicCopy())).images;
  try {
    assert.equal((await shown()).logo, `data:image/png;base64,${base64('one')}`);
    // The file exists and holds the same bytes as the logo, but its ending has no picture type, so
    // it is left out.
    assert.equal((await shown()).image2, undefined);
    // Five bytes instead of three: the change shows in the file's size even if both writes get the
    // same time.
    writeFileSync(logo, 'three');
    assert.equal((await shown()).logo, `data:image/png;base64,${base64('three')}`);
  } finally {
    rmSync(logo);
    rmSync(drawing);
  }
});
