/*
 * Draws the controls above the play screen: what the night is played with, and the presses that
 * begin or end it. The values come from playStore, and choices go back there directly or through
 * the night functions, so the lists show what the store holds. The chosen grid narrows the
 * playlists on offer. The refs to the three lists are handed in from outside, so that a step of
 * the checklist can focus and open the same elements. Once the game has started, these lists are
 * disabled.
 */
import { History, type LucideIcon, MonitorCheck, Presentation, Settings, Smartphone, Wifi } from 'lucide-react';
import type { RefObject } from 'react';
import { useStore } from 'zustand';
import { byName } from '../../../../lib/common/by-name.ts';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { venueEnded, venueLabel } from '../../../../lib/common/venues/venue-texts.ts';
import { Badge, Button, Reserved, Select, toast } from '../../../ui/index.ts';
import { closeGameWindow, openGameWindow } from '../night/game-window.ts';
import { phoneGameProblem, startDigitalGame } from '../night/phone-game.ts';
import { loadPlaylist, matchesGrid } from '../night/playlist-choice.ts';
import { PRESSES } from '../night/presses.ts';
import { usePressButton } from '../night/use-press-button.ts';
import { chooseVenue } from '../night/venue-choice.ts';
import { type GridFilter, openDialog, openSettings, playStore } from '../play-store.ts';
import { PatternButton } from '../winning-pattern/pattern-button.tsx';

/**
 * The values are strings because they are the values of a select's options. The empty one stands
 * for no narrowing, and '5f' is a choice of its own beside '5'.
 */
const GRIDS: readonly { value: GridFilter; label: string }[] = [
  { value: '', label: 'All grids' },
  { value: '3', label: '3×3' },
  { value: '4', label: '4×4' },
  { value: '5', label: '5×5' },
  { value: '5f', label: '5×5 ★' },
];

/** The lists of choices, which the checklist opens. */
export type ChoiceLists = Readonly<Record<'venue' | 'grid' | 'playlist', RefObject<HTMLSelectElement | null>>>;

/**
 * Builds the venue list from the store. The first entry, with an empty value, lets the host play
 * without a venue and belongs to no group.
 */
const useVenueOptions = () => {
  const venues = useStore(playStore, (state) => state.venues);
  // Groups appear only when they tell something apart. With two venues of which one has ended, the
  // rows fall under 'Past' and 'Current'; while none has ended, the spread of false adds no group
  // key and the list stays flat.
  const anyEnded = venues.some((venue) => venueEnded(venue));
  // The label function gets the whole list besides the venue, so a label can depend on the other
  // venues.
  return [
    { value: '', label: 'No venue' },
    ...venues.map((venue) => ({
      value: venue.id,
      label: venueLabel(venue, venues),
      ...(anyEnded && { group: venueEnded(venue) ? 'Past' : 'Current' }),
    })),
  ];
};

/**
 * Offers the playlists that fit the chosen grid, by name and with their song count. The sort works
 * in place, but on the new array that filter returns, so the order in the store is not disturbed;
 * without the filter it would need a copy first.
 */
const usePlaylistOptions = () => {
  const playlists = useStore(playStore, (state) => state.playlists);
  const gridFilter = useStore(playStore, (state) => state.gridFilter);
  return [
    { value: '', label: 'Select playlist…' },
    ...playlists
      .filter((playlist) => matchesGrid(gridFilter, playlist))
      .sort(byName)
      .map(({ id, name, songCount }) => ({ value: id, label: `${name} (${songCount})` })),
  ];
};

/**
 * A failed save ends here as a toast, so the promise handed to the list's onChange does not reject
 * because of it.
 */
const keepVenue = (venueId: string) =>
  chooseVenue(venueId).catch((error) =>
    toast({ title: 'The venue was not saved', description: errorMessage(error), variant: 'destructive' }),
  );

/** On a narrow screen its picture speaks for it, so that "Stop Game" stays in reach. */
const SideButton = ({
  icon,
  label,
  title = label,
  onClick,
}: {
  /**
   * The picture is what remains in sight on a narrow bar, where the label is kept for screen
   * readers only.
   */
  icon: LucideIcon;
  label: string;
  /**
   * Falls back to the label, so that a button reduced to its picture still has a hint with its
   * name.
   */
  title?: string;
  onClick: () => void;
}) => (
  <Button size="compact" icon={icon} title={title} onClick={onClick}>
    <span className="@max-[61rem]:sr-only">{label}</span>
  </Button>
);

/** What the night is played with. It keeps its lines whatever happens, so that nothing below ever moves. */
export const NightBar = ({ started, lists }: { started: boolean; lists: ChoiceLists }) => {
  // Without a selector the bar renders again at every change in the store. The phone problem below
  // is worked out by a plain call during render, so these renders also keep it up to date; a
  // narrower selection here could leave it stale.
  const state = useStore(playStore);
  const venueOptions = useVenueOptions();
  const playlistOptions = usePlaylistOptions();
  // Null means that a digital game can be started. Otherwise the text does two things: it disables
  // the button, and it becomes the title of the span around it, which tells the host why.
  const phoneProblem = phoneGameProblem();
  // Icon, label and click come from the shared press, while the colour of the button follows the
  // `started` prop.
  const startOrStop = usePressButton(PRESSES.startOrStop);
  // Called even while no digital game runs, since hooks must run in the same order at every
  // render. Whether the button is seen is decided further down by Reserved.
  const joinRequests = usePressButton(PRESSES.joinRequests);
  // The venue list is left out entirely while there are no venues, and its ref is null then, so
  // whoever uses `lists.venue` must allow for that. The other two lists are drawn at every render
  // and are at most disabled.
  return (
    <header className="flex flex-col gap-2">
      <div className="flex gap-2 @max-[48rem]:gap-1.5">
        <Button size="compact" icon={Settings} onClick={() => openSettings('display')}>
          Game Settings
        </Button>
        <PatternButton />
        <Button
          size="compact"
          icon={Presentation}
          onClick={state.gameWindowOpen ? closeGameWindow : openGameWindow}
          className="w-46"
        >
          {state.gameWindowOpen ? 'Close Game Window' : 'Open Game Window'}
        </Button>
        <SideButton
          icon={MonitorCheck}
          label="Screen Check"
          title="Check the TV or projector: what your computer can see, a test card, and how to fix it"
          onClick={() => openDialog('screens')}
        />
        <SideButton icon={Smartphone} label="Remote" onClick={() => openDialog('remote')} />
        <SideButton icon={History} label="History" onClick={() => openDialog('history')} />
        <Button
          size="compact"
          icon={startOrStop.icon}
          look={started ? 'destructive' : 'secondary'}
          onClick={startOrStop.onClick}
          className="ml-auto w-32"
        >
          {startOrStop.label}
        </Button>
      </div>
      <div className="flex flex-wrap gap-2">
        <div className="flex min-w-0 flex-[1_1_24rem] gap-2">
          {state.venues.length > 0 && (
            <Select
              ref={lists.venue}
              aria-label="Tonight's venue"
              title="Which venue tonight's game is recorded against"
              value={state.selectedVenueId}
              options={venueOptions}
              onChange={keepVenue}
              disabled={started}
              className="h-9! max-w-56 flex-4 text-small"
            />
          )}
          <Select
            ref={lists.grid}
            aria-label="Card size"
            value={state.gridFilter}
            options={GRIDS}
            onChange={(gridFilter) => playStore.setState({ gridFilter })}
            disabled={started}
            className="h-9! w-31! shrink-0 text-small"
          />
          <Select
            ref={lists.playlist}
            aria-label="Playlist"
            value={state.selectedPlaylistId}
            options={playlistOptions}
            onChange={loadPlaylist}
            disabled={started}
            className="h-9! max-w-80 flex-5 text-small"
          />
        </div>
        <div className="ml-auto flex gap-2">
          {/* A button that can't be pressed shows no hint of its own. */}
          <span title={phoneProblem ?? undefined}>
            <Button size="compact" icon={Wifi} disabled={phoneProblem !== null} onClick={startDigitalGame}>
              Start Digital Game
            </Button>
          </span>
          <Reserved shown={state.digitalActive} className="flex shrink-0 gap-2">
            <Button
              size="compact"
              icon={joinRequests.icon}
              title="Open Join Requests (J)"
              onClick={joinRequests.onClick}
              className="relative"
            >
              {joinRequests.label}
              {state.unseenPlayers > 0 && (
                <Badge tone="warning" className="absolute -top-2 -right-2 bg-ground">
                  {state.unseenPlayers}
                  <span className="sr-only"> waiting</span>
                </Badge>
              )}
            </Button>
            <p
              title="The code players type to join this digital game"
              className="flex h-9 w-37 items-center justify-center gap-2 rounded-control border border-line text-small"
            >
              Game Code <strong className="select-text font-mono text-body">{state.gameCode}</strong>
            </p>
          </Reserved>
        </div>
      </div>
    </header>
  );
};
