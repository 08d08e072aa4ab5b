/** The host's check of a card that a player holds up: judged by this round's songs, shown to the room, told to the phone remote. */
import { createStore } from 'zustand/vanilla';
import type { GeneralSettings } from '../../../../lib/common/account/settings.ts';
import type { CardGrid } from '../../../../lib/common/cards/grid.ts';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { toast } from '../../../ui/index.ts';
import { playEngine } from '../play-engine.ts';
import { closeDialog, openDialog, playStore } from '../play-store.ts';
import { readOwnPattern } from '../winning-pattern/own-pattern.ts';
import { endVerdict, playVerdict } from './end-of-check.ts';

export interface CheckedCard {
  readonly cardNumber: number;
  readonly grid: CardGrid;
  readonly isWin: boolean;
  /**
   * The songs as they stood when the card was judged. What plays later does not change the marks
   * on a card that is shown.
   */
  readonly playedVideoIds: readonly string[];
}

interface CardCheck {
  /** As typed. */
  readonly cardNumber: string;
  /**
   * Null until a card has been judged. endCheck leaves it standing, and openCheck clears it for
   * the next check.
   */
  readonly result: CheckedCard | null;
}

export const cardCheckStore = createStore<CardCheck>(() => ({ cardNumber: '', result: null }));
const { getState, setState } = cardCheckStore;

/** A card is being worked out; the next one has to wait. */
let running = false;
/** Counts the checks that the host ended: the verdict of one of them comes to nothing. */
let ended = 0;

/** Why a card cannot be judged, in words for the host. */
class NotJudged extends Error {}

/**
 * Bad JSON gives null instead of an exception. The type is taken on the caller's word: the shape
 * of the parsed value is not tested.
 */
const parseJson = <Value>(text: string): Value | null => {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
};

/**
 * Gathers what a verdict needs without showing or reporting anything, so a check that was ended
 * meanwhile can be dropped whole. Problems the host can understand are thrown as NotJudged; other
 * failures pass through to checkCard as they are.
 */
const judge = async (cardNumber: number) => {
  const settings = await coreAPI.settings.getGame();
  const playlistId = settings.current_playlist_id;
  if (!playlistId) throw new NotJudged('No active playlist');
  // None of these reads needs another's answer, so they run together. If one rejects, the check
  // fails.
  const [playlist, card, general] = await Promise.all([
    coreAPI.playlists.get(playlistId),
    coreAPI.cards.getByNumber({ playlistId, cardNumber }),
    coreAPI.settings.getGeneral(),
  ]);
  if (!card) throw new NotJudged(`Card #${cardNumber} not found`);
  const grid = parseJson<CardGrid>(card.grid);
  if (!grid) throw new NotJudged(`Card #${cardNumber} data is corrupt`);

  const patternType = settings.winning_pattern_type || 'horizontal';
  const customPatternId = settings.custom_pattern_id ?? null;
  // The host's own pattern is read only when the type is "custom" and an id is set. In other cases
  // the mask goes out as null.
  const ownPattern = patternType === 'custom' && customPatternId ? await readOwnPattern(customPatternId) : null;
  // Read after the loading above, so a song that was added meanwhile still counts. The same list
  // goes to the pattern check and to the display, which keeps marks and verdict in agreement.
  const playedVideoIds = playEngine.played.map(({ videoId }) => videoId);
  const isWin = await coreAPI.game.checkCardPattern({
    grid,
    playedVideoIds,
    patternType,
    customMask: ownPattern?.mask ?? null,
  });
  return {
    card: { cardNumber, grid, isWin, playedVideoIds },
    playlistName: playlist?.name ?? '',
    general,
    pattern: { patternType, customPatternId },
  };
};

type Judged = Awaited<ReturnType<typeof judge>>;

const celebrate = ({ winner_audio_file, winner_video_file }: GeneralSettings) => {
  playVerdict(winner_audio_file);
  if (winner_video_file) {
    coreAPI.game.sendToWindow('play-overlay-video', { path: winner_video_file, startTime: 0 });
  }
};

/**
 * Makes the verdict known: pause, card overlay, sound, store, phone remote. There is no await in
 * it, so endCheck cannot come in between two of these steps.
 */
const announce = ({ card, playlistName, general, pattern }: Judged) => {
  const { cardNumber, isWin } = card;
  playEngine.pauseForCheck();
  coreAPI.game.sendToWindow('show-card-overlay', { ...card, playlistName });
  if (isWin) {
    celebrate(general);
    // Recording runs on its own. If it fails, that is logged, and the verdict on screen stands.
    coreAPI.players
      .recordManualWin({ cardNumber, ...pattern })
      .catch((error) => console.error('[check-winner] the win was not recorded:', error));
  } else {
    playVerdict(general.no_bingo_audio_file);
  }
  setState({ result: card });
  const unseen = !playStore.getState().gameWindowOpen;
  coreAPI.remote.reportCheck({ state: 'result', isWin, cardNumber, cards: [{ cardNumber, isWin }], unseen });
};

/**
 * One check runs at a time. A number of 0 or NaN is ignored without a report, so an empty field,
 * which Number turns into 0, does nothing.
 */
export const checkCard = async (cardNumber: number) => {
  if (!cardNumber || running) return;
  running = true;
  // Remembers the count at the start. If it is 3 now and the host ends the check while judge is
  // working, it becomes 4, the two differ, and the verdict is not announced.
  const check = ended;
  coreAPI.remote.reportCheck({ state: 'busy', cardNumber });
  try {
    const judged = await judge(cardNumber);
    if (check === ended) announce(judged);
  } catch (error) {
    if (error instanceof NotJudged) {
      toast({ title: error.message, variant: 'destructive' });
      coreAPI.remote.reportCheck({ state: 'error', message: `${error.message}.` });
    } else {
      console.error('[check-winner] check failed:', error);
      toast({ title: 'Check failed', description: errorMessage(error), variant: 'destructive' });
      coreAPI.remote.reportCheck({ state: 'error', message: 'The check failed on the laptop.' });
    }
  } finally {
    // Runs after success and failure alike. If the flag stayed set, later checks would return at
    // once.
    running = false;
  }
};

/**
 * The count goes up first, so that a check still being worked out loses its verdict. With no
 * result yet, endVerdict gets null and leaves the overlays alone.
 */
export const endCheck = async ({ fullHouse = false } = {}) => {
  ended += 1;
  closeDialog('check');
  await endVerdict(getState().result, { fullHouse });
};

/** With an empty field, unless a check is shown already. */
export const openCheck = () => {
  if (playStore.getState().dialog === 'check') return;
  setState({ cardNumber: '', result: null });
  openDialog('check');
};

/** A number that was typed on the host's phone. */
export const checkFromRemote = (cardNumber: number) => {
  const refuse = (message: string) => coreAPI.remote.reportCheck({ state: 'refused', message });
  openCheck();
  // openCheck has just cleared the result unless the dialog was already open, so one that is found
  // here belongs to a verdict on screen.
  if (getState().result) return refuse('End the check on screen first.');
  // checkCard would return silently in this case; asking here gives the phone an answer.
  if (running) return refuse('The last check is still finishing. Try again in a moment.');
  setState({ cardNumber: String(cardNumber) });
  return checkCard(cardNumber);
};

export const endFromRemote = (fullHouse: boolean) => {
  const { result } = getState();
  // Full House is passed on for a winning card only, whatever the phone asked for. Without a
  // verdict on screen the phone is just told "done".
  if (playStore.getState().dialog === 'check' && result) return endCheck({ fullHouse: fullHouse && result.isWin });
  coreAPI.remote.reportCheck({ state: 'done' });
};
