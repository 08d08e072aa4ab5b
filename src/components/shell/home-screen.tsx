/*
 * Shows a signed-in host their figures, the ways on and the recent games. The figures come from
 * one reading that runs again whenever the core reports changed playlists, while name and account
 * come live from the account store. From the figures follows which of the two action cards stands
 * out.
 */
import { CircleUserRound, Film, LayoutGrid, Library, ListMusic, Play, Trophy } from 'lucide-react';
import { useEffect } from 'react';
import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import type { GameHistoryEntry } from '../../../lib/common/game/game-history.ts';
import { Button, Screen, useReading } from '../../ui/index.ts';
import { DemoNightCard } from '../demo-night/demo-night-card.tsx';
import { accountStore } from './account-store.ts';
import { ActionCard, StatCard } from './home-cards.tsx';
import { RecentGames } from './recent-games.tsx';

interface HomeFigures {
  readonly songs: number;
  readonly playlists: number;
  readonly cardSets: number;
  readonly games: readonly GameHistoryEntry[];
}

/**
 * Asks for all four lists at once. They succeed or fail together: if one request is rejected, so
 * is the whole reading, and RecentGames is given the failure.
 */
const readFigures = async (): Promise<HomeFigures> => {
  const [songs, playlists, withCards, games] = await Promise.all([
    coreAPI.videos.list(),
    coreAPI.playlists.list(),
    coreAPI.playlists.listWithCards(),
    coreAPI.history.list(),
  ]);
  // A missing list counts as empty. Only playlists that have cards are card sets: card counts of
  // 0, 12 and 30 give 2.
  return {
    songs: songs?.length ?? 0,
    playlists: playlists?.length ?? 0,
    cardSets: withCards?.filter(({ cardCount }) => cardCount > 0).length ?? 0,
    games: games ?? [],
  };
};

/** A new host needs songs, one with cards can play. */
const nextStep = (figures: HomeFigures | null): 'songs' | 'play' | null => {
  // Before the first reading figures is null, which is not 0 songs, so neither step is named. No
  // songs goes before cards: 0 songs and 2 card sets still give "songs", while 5 songs without
  // cards give null.
  if (figures?.songs === 0) return 'songs';
  return figures?.cardSets ? 'play' : null;
};

const AccountCard = () => {
  const { profile, hasToken } = useStore(accountStore);
  const navigate = useNavigate();
  // Both are needed, as the store keeps the profile when a session ends.
  if (!hasToken || !profile) {
    return (
      <div className="flex items-center gap-5 rounded-card border border-edge border-dashed px-4 py-3">
        <div>
          <p className="font-semibold">No account connected</p>
          <p className="text-muted text-small">Sign in to unlock all features</p>
        </div>
        <Button onClick={() => navigate('/login')}>Sign In / Register</Button>
      </div>
    );
  }
  // The business name stands in for a missing first name, and empty parts drop out without leaving
  // a space: no first name, "Fox" and "Okafor" give "Fox Okafor".
  const name = [profile.firstName || profile.businessName, profile.lastName].filter(Boolean).join(' ');
  return (
    <div className="flex max-w-80 items-center gap-3">
      <CircleUserRound aria-hidden strokeWidth={1.5} className="size-9 shrink-0 text-muted" />
      <div className="min-w-0 select-text">
        <p className="truncate font-semibold">{name}</p>
        <p className="truncate text-muted text-small">{profile.email}</p>
      </div>
    </div>
  );
};

export const HomeScreen = () => {
  const businessName = useStore(accountStore, ({ profile }) => profile?.businessName);
  const { value: figures, failure, reload } = useReading(readFigures);
  const navigate = useNavigate();
  // Demo Night comes and goes while the host looks on.
  useEffect(() => coreAPI.playlists.onUpdated(reload), [reload]);

  // While this is null, both action cards look alike.
  const next = nextStep(figures);
  return (
    <Screen wide title={businessName || 'Tavelo Bingo'} actions={<AccountCard />}>
      <DemoNightCard />
      <dl className="grid grid-cols-2 gap-px overflow-hidden rounded-card border border-line bg-line lg:grid-cols-4">
        <StatCard icon={Film} label="Media Files" value={figures?.songs ?? 0} line="in your library" />
        <StatCard icon={ListMusic} label="Playlists" value={figures?.playlists ?? 0} line="built" />
        <StatCard icon={LayoutGrid} label="Card Sets" value={figures?.cardSets ?? 0} line="generated" />
        <StatCard icon={Trophy} label="Games Played" value={figures?.games.length ?? 0} line="all time" />
      </dl>
      <div className="grid gap-4 lg:grid-cols-2">
        <ActionCard
          main={next === 'play'}
          icon={Play}
          title="Play a Game"
          description="Load a playlist and host a live bingo game"
          onClick={() => navigate('/play')}
        />
        <ActionCard
          main={next === 'songs'}
          icon={Library}
          title="Media Library"
          description="Add and manage your video and audio files"
          onClick={() => navigate('/videos')}
        />
      </div>
      <RecentGames games={figures?.games} failure={failure} onRetry={reload} onPlay={() => navigate('/play')} />
    </Screen>
  );
};
