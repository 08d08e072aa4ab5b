/*
 * Holds the console's sidebar as data: tables of entries, and a function that arranges them in
 * headed groups. The order of the rows is the order on the screen. The function takes one flag,
 * whether the players entry is shown, and builds the list of groups from the fixed tables. Links
 * that lead out of the console form a list of their own, because they carry an address instead of
 * a screen path.
 */
import {
  BookOpen,
  Building2,
  CircleHelp,
  CircleUserRound,
  DatabaseBackup,
  Globe,
  GraduationCap,
  Grid3x3,
  House,
  Info,
  LayoutGrid,
  Library,
  ListMusic,
  type LucideIcon,
  Megaphone,
  PackageOpen,
  Palette,
  Play,
  Settings,
  Users,
  Volume2,
  Wrench,
} from 'lucide-react';
import { MAKER_NAME, MAKER_SITE } from '../../../lib/common/maker.ts';
import type { ScreenPath } from '../../routes.tsx';

export interface NavigationEntry {
  readonly path: ScreenPath;
  readonly label: string;
  readonly icon: LucideIcon;
  /** Current only at its own path, not at those below it. */
  readonly exact?: boolean;
}

export interface OutsideLink {
  readonly address: string;
  readonly label: string;
  readonly icon: LucideIcon;
}

const MAIN_NAV: readonly NavigationEntry[] = [
  { path: '/', label: 'Home', icon: House, exact: true },
  { path: '/play', label: 'Play Game', icon: Play },
];

/**
 * The row for /venues is also an anchor: navigationGroups puts the players entry right behind it.
 * Without that row the players entry would be missing even with the flag on, and nothing would
 * report it.
 */
const CONTENT_NAV: readonly NavigationEntry[] = [
  { path: '/videos', label: 'Media Library', icon: Library },
  { path: '/playlists', label: 'Playlists', icon: ListMusic },
  { path: '/cards', label: 'Cards', icon: LayoutGrid },
  { path: '/card-themes', label: 'Card Themes', icon: Palette },
  { path: '/patterns', label: 'Custom Patterns', icon: Grid3x3 },
  { path: '/sounds', label: 'Sound Effects', icon: Volume2 },
  { path: '/venues', label: 'Venues', icon: Building2 },
  { path: '/promo', label: 'Pre-Event Promo', icon: Megaphone },
  { path: '/settings', label: 'Settings', icon: Settings },
  { path: '/backup', label: 'Backup & Restore', icon: DatabaseBackup },
];

/**
 * Stands apart from CONTENT_NAV because it comes and goes with playersShown; when shown, it sits
 * between Venues and Pre-Event Promo.
 */
const PLAYERS_NAV_ITEM: NavigationEntry = { path: '/players', label: 'Players', icon: Users };

const OSTREL_PACK_NAV_ITEM: NavigationEntry = { path: '/ostrel-pack', label: 'Ostrel Pack', icon: PackageOpen };

const ACCOUNT_NAV: readonly NavigationEntry[] = [
  { path: '/profile', label: 'Profile', icon: CircleUserRound },
  { path: '/about', label: 'About', icon: Info },
];

const GUIDE_NAV_ITEM: NavigationEntry = { path: '/guide', label: 'User Guide', icon: BookOpen };
const HELP_NAV_ITEM: NavigationEntry = { path: '/help', label: 'Help', icon: CircleHelp };

export const OUTSIDE_LINKS: readonly OutsideLink[] = [
  { address: `${MAKER_SITE}/tavelo-bingo-tutorials`, label: 'Tutorials', icon: GraduationCap },
  { address: `${MAKER_SITE}/tavelo-bingo-troubleshooting`, label: 'Troubleshooting', icon: Wrench },
  { address: MAKER_SITE, label: MAKER_NAME, icon: Globe },
];

/**
 * With a null heading no heading is drawn. The sidebar also compares the heading with 'Support' to
 * find where the outside links go, so renaming that group here alone would drop them.
 */
export interface NavigationGroup {
  readonly heading: string | null;
  readonly entries: readonly NavigationEntry[];
}

/** The sidebar from top to bottom, without the outside links that close it. */
export const navigationGroups = (playersShown: boolean): readonly NavigationGroup[] => [
  { heading: null, entries: MAIN_NAV },
  {
    heading: 'Content',
    entries: [
      ...CONTENT_NAV.flatMap((entry) =>
        playersShown && entry.path === '/venues' ? [entry, PLAYERS_NAV_ITEM] : [entry],
      ),
      OSTREL_PACK_NAV_ITEM,
    ],
  },
  { heading: 'Account', entries: ACCOUNT_NAV },
  { heading: 'Support', entries: [GUIDE_NAV_ITEM, HELP_NAV_ITEM] },
];
