/** What the room looks at. It has no controls: it shows what the console and the core tell it. */
import { hideArtistTitleOverlay, restyleArtistTitle } from './artist-title.ts';
import { hideBingoAlert, showBingoAlert } from './bingo-alert.ts';
import { hideCardOverlay, showCardOverlay } from './card-overlay.ts';
import { updateGameName, updateGameNameOverlay } from './game-name.ts';
import { changeGameSettings, copies, readEverything, readGameSettings } from './host-settings.ts';
import { hideJoinQrOverlay, reflowJoinQr, showJoinQrOverlay } from './join-qr.ts';
import { hideLogo, showHostPicture, showLogo } from './logo.ts';
import { showWinningPattern, updatePattern } from './pattern-box.ts';
import { togglePlayedSongs } from './played-list.ts';
import { clearGameVideo, playGameVideo, playOrPause, preloadVideo, showVideo, syncVideoTime } from './song-video.ts';
import { hideOverlayVideo, playOverlayVideo } from './winner-video.ts';

// Everything is listened to before anything is read: the first messages come while the page starts.
coreAPI.onPlayGameVideo((_event, song) => playGameVideo(song));
coreAPI.onClearGameVideo(clearGameVideo);
coreAPI.onPlayPause((_event, wanted) => playOrPause(wanted));
coreAPI.onSyncVideoTime((_event, time) => syncVideoTime(time));
coreAPI.onPreloadVideo((_event, address) => preloadVideo(address));
coreAPI.onHideVideo(() => showVideo(false));
coreAPI.onShowVideo(() => showVideo(true));

coreAPI.onShowLogo((_event, path) => showLogo(path));
coreAPI.onHideLogo(hideLogo);
coreAPI.onPlayOverlayVideo((_event, video) => playOverlayVideo(video));
coreAPI.onHideOverlayVideo(hideOverlayVideo);

coreAPI.onUpdateGameName((_event, name) => updateGameName(name));
coreAPI.onUpdateGameNameOverlay((_event, changes) => {
  changeGameSettings(changes);
  updateGameNameOverlay();
});
coreAPI.onHideArtistTitleOverlay(hideArtistTitleOverlay);
coreAPI.onTogglePlayedSongs((_event, shown) => togglePlayedSongs(shown));

coreAPI.onUpdatePattern((_event, pattern) => updatePattern(pattern));
coreAPI.onUpdateWinningPatternOverlay((_event, changes) => {
  changeGameSettings(changes);
  showWinningPattern();
  reflowJoinQr();
});

coreAPI.onShowCardOverlay((_event, card) => showCardOverlay(card));
coreAPI.onHideCardOverlay(hideCardOverlay);
coreAPI.onShowBingoAlert(showBingoAlert);
coreAPI.onHideBingoAlert(hideBingoAlert);
coreAPI.onShowJoinQr((_event, code) => showJoinQrOverlay(code));
coreAPI.onHideJoinQr(hideJoinQrOverlay);

/** Follows every write of the game settings. Cards of another size change the pattern's box as well. */
coreAPI.onUpdateArtistTitleSettings(async () => {
  const before = copies.gameSettings;
  await readGameSettings();
  restyleArtistTitle();
  const { grid_size, has_free_space } = copies.gameSettings;
  if (grid_size !== before.grid_size || has_free_space !== before.has_free_space) showWinningPattern();
});

const init = async () => {
  // Asked for first: a song that starts meanwhile takes its place.
  const logo = showHostPicture('logo_image_file');
  await readEverything();
  updateGameNameOverlay();
  await showWinningPattern();
  await logo;
};

init();
