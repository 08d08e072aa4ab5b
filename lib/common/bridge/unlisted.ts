import type { ProfileChange, ServerProfile, UserCheck } from '../account/profile.ts';
import type { Failed } from '../answers.ts';
import type { DeckRequest } from '../cards/deck.ts';
import type { PlayerBadges } from '../competitions/answers.ts';
import type { DeleteAnswer, DeleteBlock } from '../library/delete-songs.ts';
import type { ChosenSong, PlaylistWording } from '../library/playlist.ts';
import type { CheckProgress } from '../library/repair.ts';
import type { PassChanged, PassDetail } from '../players/pass.ts';
import type { Promo } from '../promos/promos.ts';
import type { PickedFiles } from '../system/picked-files.ts';
import type { Venue } from '../venues/venue.ts';
import { type AnyCall, as, type Member, push, request } from './define.ts';

/** Channels the core serves that no page's `coreAPI` lists; the same table types their handlers. */
export const unlistedRequests = {
  getSetting: request('get-setting', as<(key: string) => unknown>()),
  setSetting: request('set-setting', as<(key: string, value: unknown) => void>()),
  getPromo: request('get-pre-event-promo', as<(id: string) => Promo | undefined>()),
  getVenue: request('get-venue', as<(id: string) => Venue | undefined>()),
  getPlayerBadges: request('get-player-badges', as<(passId: string) => PlayerBadges>()),
  createProfile: request('create-profile', as<(profile: Omit<ProfileChange, 'id'>) => ProfileChange>()),
  getServerProfile: request(
    'get-server-profile',
    as<(token: string) => ServerProfile | { error: string; message?: string }>(),
  ),
  checkUserExists: request('check-user-exists', as<(email: string, deviceId?: string) => UserCheck>()),
  deleteVideo: request('delete-video', as<(id: string) => DeleteAnswer>()),
  canDeleteVideo: request('can-delete-video', as<(id: string) => { canDelete: true } | DeleteBlock>()),
  selectPicture: request('select-image-file', as<() => PickedFiles>()),
  selectLibraryDir: request('select-library-dir', as<() => { dirPath: string; videos: string[] } | null>()),
  selectVideoFiles: request('select-video-files', as<() => { canceled: boolean; filePaths: string[] }>()),
  addPlaylist: request('add-playlist', as<(playlist: PlaylistWording) => string>()),
  updatePlaylist: request('update-playlist', as<(playlist: PlaylistWording & { id: string }) => void>()),
  addPlaylistVideo: request('add-playlist-video', as<(song: ChosenSong & { playlistId: string }) => string>()),
  deleteAllPlaylistVideos: request('delete-all-playlist-videos', as<(playlistId: string) => void>()),
  updatePlaylistGrid: request('update-playlist-grid', as<(deck: Required<DeckRequest>) => { success: true }>()),
  getPass: request('get-player-pass', as<(passId: string) => PassDetail | null>()),
  setConsent: request('set-player-consent', as<(consent: { passId: string; granted: boolean }) => PassChanged>()),
  attributeWin: request('attribute-win', as<(credit: { winId: string; passId?: string | null }) => PassChanged>()),
  openClaimScreen: request('open-claim-broadcast-window', as<() => { success: true } | Failed>()),
  closeClaimScreen: request('close-claim-broadcast-window', as<() => { success: true }>()),
  onGeneralSettingsUpdated: push('general-settings-updated', as<() => void>()),
  onLogError: push('log-error', as<(failure: { message: string }) => void>()),
  onCheckVideosProgress: push('check-videos-progress', as<(progress: CheckProgress) => void>()),
} satisfies Record<string, Member<'request' | 'push', string, AnyCall, undefined>>;
