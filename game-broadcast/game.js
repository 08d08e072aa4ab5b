/** @import { LegacyAPI } from '../lib/common/bridge/index.ts' */

const { coreAPI } = /** @type {{ coreAPI: LegacyAPI }} */ (/** @type {unknown} */ (globalThis));
const line = /** @type {HTMLElement} */ (document.querySelector('p'));

coreAPI.onUpdateGameName((_event, name) => {
  line.textContent = name;
});
