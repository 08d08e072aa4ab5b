/** @import { LegacyAPI } from '../lib/common/bridge/index.ts' */

const { coreAPI } = /** @type {{ coreAPI: LegacyAPI }} */ (/** @type {unknown} */ (globalThis));
const video = /** @type {HTMLVideoElement} */ (document.querySelector('video'));

coreAPI.onPlayVideo(async (_event, promo) => {
  const { filePath, autoPlay, autoLoop } = promo;
  video.onerror = () => coreAPI.tellPromoFailed(promo);
  video.src = await coreAPI.getFileURL(filePath);
  video.autoplay = !!autoPlay;
  video.loop = !!autoLoop;
  video.load();
  // Why it does not play is told by the error event.
  if (autoPlay) video.play().catch(() => {});
});
