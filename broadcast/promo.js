/** @import { LegacyAPI } from '../lib/common/bridge/index.ts' */

const { coreAPI } = /** @type {{ coreAPI: LegacyAPI }} */ (/** @type {unknown} */ (globalThis));
const video = /** @type {HTMLVideoElement} */ (document.querySelector('video'));

coreAPI.onPlayVideo(async (_event, { filePath, autoPlay, autoLoop }) => {
  video.src = await coreAPI.getFileURL(filePath);
  video.autoplay = !!autoPlay;
  video.loop = !!autoLoop;
  video.load();
  // A file that cannot be played shows as much in the player itself.
  if (autoPlay) video.play().catch(() => {});
});
