import type { Promo } from '../account/promos.ts';
import { cards } from './cards.ts';
import { as, type LaterPush, type LaterRequest, push, request } from './define.ts';
import { game } from './game.ts';
import { patterns } from './patterns.ts';
import { settings } from './settings.ts';
import { system } from './system.ts';

/** The one flat object of the Game Window's page and the promo page. Its listeners get the event first. */
export const legacyBridge = {
  getFileURL: request('get-file-url', system.getFileURL.call, 'first'),
  getGeneralSettings: request('get-general-settings', settings.getGeneral.call, 'nothing'),
  getDisplaySettings: request('get-display-settings', settings.getDisplay.call, 'nothing'),
  getCurrentPlayed: request('get-current-played', game.getPlayed.call, 'nothing'),
  getGameSettings: request('get-game-settings', settings.getGame.call, 'nothing'),
  getCardGenerationSettings: request('get-card-generation-settings', cards.getGenerationSettings.call, 'nothing'),
  getBroadcastCardTheme: request('broadcast-card-theme', as<LaterRequest>(), 'first'),
  getCustomPattern: request('get-custom-pattern', patterns.get.call, 'first'),
  getWinningCells: request('winning-cells', as<LaterRequest>(), 'first'),
  onPlayVideo: push('play-video', as<(promo: Promo) => void>()),
  onPlayGameVideo: push('play-game-video', as<LaterPush>()),
  onPlayPause: push('play-pause', as<LaterPush>()),
  onTogglePlayedSongs: push('toggle-played-songs', as<(shown: boolean) => void>()),
  onUpdatePattern: push('update-pattern', as<LaterPush>()),
  onUpdateGameName: push('update-game-name', as<(name: string) => void>()),
  onHideVideo: push('hide-video', as<LaterPush>()),
  onShowVideo: push('show-video', as<LaterPush>()),
  onShowLogo: push('show-logo', as<LaterPush>()),
  onHideLogo: push('hide-logo', as<LaterPush>()),
  onHideArtistTitleOverlay: push('hide-artist-title-overlay', as<LaterPush>()),
  onUpdateGameNameOverlay: push('update-game-name-overlay', as<LaterPush>()),
  onUpdateArtistTitleSettings: push('update-artist-title-settings', as<LaterPush>()),
  onUpdateWinningPatternOverlay: push('update-winning-pattern-overlay', as<LaterPush>()),
  onShowCardOverlay: push('show-card-overlay', as<LaterPush>()),
  onPlayOverlayVideo: push('play-overlay-video', as<LaterPush>()),
  onHideCardOverlay: push('hide-card-overlay', as<() => void>()),
  onHideOverlayVideo: push('hide-overlay-video', as<() => void>()),
  onClearGameVideo: push('clear-game-video', as<LaterPush>()),
  onShowBingoAlert: push('show-bingo-alert', as<LaterPush>()),
  onHideBingoAlert: push('hide-bingo-alert', as<LaterPush>()),
  onSyncVideoTime: push('sync-video-time', as<LaterPush>()),
  onPreloadVideo: push('preload-video', as<(url: string) => void>()),
  onShowJoinQr: push('show-join-qr', as<LaterPush>()),
  onHideJoinQr: push('hide-join-qr', as<LaterPush>()),
};
