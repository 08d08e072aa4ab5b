/*
 * Maps each path to the component drawn for it. `HomeScreen` is imported outright, so it is there
 * without a further load; the entries made by `onVisit` import their module when React first
 * renders them. React's `lazy` wants an object with a `default` component, while these modules
 * export theirs by name, so `onVisit` wraps it. Such a screen suspends while it loads and needs a
 * `Suspense` boundary above it. The wrappers are made once, at module level: made anew in a
 * render, each would be another component and lose its state.
 */
import { type ComponentType, lazy } from 'react';
import { LazyUserGuide } from './components/guide/lazy-user-guide.tsx';
import { HomeScreen } from './components/shell/home-screen.tsx';

/** A screen whose code comes with its first visit. */
const onVisit = (load: () => Promise<ComponentType>) => lazy(async () => ({ default: await load() }));

/** Every screen inside the console's frame, by its path. */
export const screens = {
  '/': HomeScreen,
  '/play': onVisit(async () => (await import('./components/play/play-game-screen.tsx')).PlayGameScreen),
  '/videos': onVisit(async () => (await import('./components/library/media-library-screen.tsx')).MediaLibraryScreen),
  '/playlists': onVisit(
    async () => (await import('./components/library/playlists/playlists-screen.tsx')).PlaylistsScreen,
  ),
  '/cards': onVisit(async () => (await import('./components/cards/cards-screen.tsx')).CardsScreen),
  '/card-themes': onVisit(async () => (await import('./components/themes/card-themes-page.tsx')).CardThemesPage),
  '/patterns': onVisit(
    async () => (await import('./components/play/custom-patterns/custom-patterns-screen.tsx')).CustomPatternsScreen,
  ),
  '/sounds': onVisit(async () => (await import('./components/sounds/sound-effects-screen.tsx')).SoundEffectsScreen),
  '/venues': onVisit(async () => (await import('./components/venues/venues-screen.tsx')).VenuesScreen),
  '/players': onVisit(async () => (await import('./components/players/players-screen.tsx')).PlayersScreen),
  '/promo': onVisit(async () => (await import('./components/promos/pre-event-promo-screen.tsx')).PreEventPromoScreen),
  '/settings': onVisit(async () => (await import('./components/account/settings-screen.tsx')).SettingsScreen),
  '/backup': onVisit(async () => (await import('./components/transfer/backup-screen.tsx')).BackupScreen),
  '/ostrel-pack': onVisit(async () => (await import('./components/packs/ostrel-pack-screen.tsx')).OstrelPackScreen),
  '/profile': onVisit(async () => (await import('./components/account/profile-screen.tsx')).ProfileScreen),
  '/about': onVisit(async () => (await import('./components/updates/about-screen.tsx')).AboutScreen),
  '/help': onVisit(async () => (await import('./components/help/help-screen.tsx')).HelpScreen),
  '/guide': LazyUserGuide,
} satisfies Readonly<Record<string, ComponentType>>;

/**
 * Follows from the keys, so a screen added to the table makes its path valid here too. That rests
 * on `satisfies`: annotated as a `Record<string, ComponentType>`, the table would lose its keys
 * and this would be plain `string`.
 */
export type ScreenPath = keyof typeof screens;
