/*
 * Builds a flat table of channel descriptions, from which index.ts derives the `LegacyAPI` type.
 * Requests that borrow `.call` from another table take over only its type: `request` drops that
 * argument, so no function is passed along and both tables keep one signature for the channel. The
 * channel name is written out separately, so a renamed channel has to change in both places. A
 * push member here gives its listener the event ahead of the values and returns nothing, whereas
 * the same kind in `consoleBridge` returns a function.
 */
import type { PatternCheck } from '../game/patterns.ts';
import type { ProjectorMessages } from '../game/projector-messages.ts';
import type { Promo } from '../promos/promos.ts';
import type { BroadcastCardTheme } from '../themes/broadcast.ts';
import { cards } from './cards.ts';
import { as, message, push, request } from './define.ts';
import { game } from './game.ts';
import { patterns } from './patterns.ts';
import { settings } from './settings.ts';
import { system } from './system.ts';

/**
 * Derives a listener's signature from the channel's entry in `ProjectorMessages`, so a name that
 * is no key there does not compile. An entry of plain `undefined` gives a listener without data,
 * any other a listener with one `data` value. The test looks at the entry as a whole: `string |
 * undefined` would count as data and keep its `undefined`. At run time only the name matters:
 * `projector('show-logo')` is `{ kind: 'push', channel: 'show-logo' }`.
 */
const projector = <Channel extends keyof ProjectorMessages>(channel: Channel) =>
  push(
    channel,
    as<ProjectorMessages[Channel] extends undefined ? () => void : (data: ProjectorMessages[Channel]) => void>(),
  );

/** The one flat object of the Game Window's page and the promo page. Its listeners get the event first. */
export const legacyBridge = {
  getFileURL: request('get-file-url', system.getFileURL.call, 'first'),
  getGeneralSettings: request('get-general-settings', settings.getGeneral.call, 'nothing'),
  getDisplaySettings: request('get-display-settings', settings.getDisplay.call, 'nothing'),
  getCurrentPlayed: request('get-current-played', game.getPlayed.call, 'nothing'),
  getGameSettings: request('get-game-settings', settings.getGame.call, 'nothing'),
  getCardGenerationSettings: request('get-card-generation-settings', cards.getGenerationSettings.call, 'nothing'),
  getBroadcastCardTheme: request(
    'broadcast-card-theme',
    as<(options?: { pictures?: boolean }) => BroadcastCardTheme | null>(),
    'first',
  ),
  getCustomPattern: request('get-custom-pattern', patterns.get.call, 'first'),
  getWinningCells: request('winning-cells', as<(check: PatternCheck) => { r: number; c: number }[]>(), 'first'),
  tellPromoFailed: message('promo-failed', as<(promo: Promo) => void>()),
  onPlayVideo: push('play-video', as<(promo: Promo) => void>()),
  onPlayGameVideo: projector('play-game-video'),
  onPlayPause: projector('play-pause'),
  onTogglePlayedSongs: projector('toggle-played-songs'),
  onUpdatePattern: projector('update-pattern'),
  onUpdateGameName: projector('update-game-name'),
  onHideVideo: projector('hide-video'),
  onShowVideo: projector('show-video'),
  onShowLogo: projector('show-logo'),
  onHideLogo: projector('hide-logo'),
  onHideArtistTitleOverlay: projector('hide-artist-title-overlay'),
  onUpdateGameNameOverlay: projector('update-game-name-overlay'),
  onUpdateArtistTitleSettings: projector('update-artist-title-settings'),
  onUpdateWinningPatternOverlay: projector('update-winning-pattern-overlay'),
  onShowCardOverlay: projector('show-card-overlay'),
  onPlayOverlayVideo: projector('play-overlay-video'),
  onHideCardOverlay: projector('hide-card-overlay'),
  onHideOverlayVideo: projector('hide-overlay-video'),
  onClearGameVideo: projector('clear-game-video'),
  onShowBingoAlert: projector('show-bingo-alert'),
  onHideBingoAlert: projector('hide-bingo-alert'),
  onSyncVideoTime: projector('sync-video-time'),
  onPreloadVideo: projector('preload-video'),
  onShowJoinQr: projector('show-join-qr'),
  onHideJoinQr: projector('hide-join-qr'),
};
