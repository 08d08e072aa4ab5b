/** A host for the page on phones, without a laptop behind it: a test says what it does and sees what phones told it. */
import { randomUUID } from 'node:crypto';
import {
  BINGO_CALLED_MESSAGE,
  GAME_NOT_ACTIVE_MESSAGE,
  INVALID_CARD_MESSAGE,
  INVALID_CODE_MESSAGE,
  PLAYER_NOT_FOUND_MESSAGE,
} from '../../lib/common/phone-game/messages.ts';
import { phoneArgs } from '../../lib/common/phone-game/phone-args.ts';
import {
  type CallAnswer,
  type HostEvents,
  PAPER_ROOM,
  type PhoneCard,
  type PhoneSettings,
  seatRoom,
} from '../../lib/common/phone-game/protocol.ts';
import type { PhoneConnection, PhoneNamespace } from '../../lib/common/relay/phones.ts';

export const SETTINGS: PhoneSettings = {
  autoMarkEnabled: true,
  delaySeconds: 0,
  maxCardsPerPlayer: 2,
  defaultCards: 2,
  patternType: 'horizontal',
  customMask: null,
  customId: null,
  reviewLink: null,
  protocol: 2,
  passesEnabled: false,
};

export interface Seat {
  playerId: string;
  name: string;
  status: 'pending' | 'accepted' | 'denied' | 'removed';
  cards: number;
  deviceId: string;
}

/** What a phone sent, in the order in which it came. */
export interface Heard {
  event: string;
  data: Record<string, unknown>;
}

export interface HostOptions {
  settings?: Partial<PhoneSettings>;
  /** Dealt from the first on to whoever joins. */
  deck: PhoneCard[];
  playlistName?: string;
  /** Joins are approved at once. */
  accepts?: boolean;
}

type Phone = PhoneConnection<HostEvents>;

export const runPhoneHost = (
  phones: PhoneNamespace<HostEvents>,
  code: string,
  { settings: changed = {}, deck, playlistName = 'Friday Night', accepts = true }: HostOptions,
) => {
  const settings: PhoneSettings = { ...SETTINGS, ...changed };
  const seats = new Map<string, Seat>();
  const heard: Heard[] = [];
  const played: string[] = [];
  const unmarked = new Set<string>();
  const revealAt = new Map<string, number>();
  const host = {
    phones,
    settings,
    seats,
    heard,
    deck,
    /** Answers the next calls in the host's place; null leaves them without an answer. */
    answerCall: undefined as CallAnswer | null | undefined,
    /** What was sent by that name. */
    heardOf: (event: string) => heard.filter((sent) => sent.event === event).map(({ data }) => data),
    handOf: ({ cards }: Seat) => deck.slice(0, cards),

    deal(to: Pick<Phone, 'emit'>, seat: Seat) {
      const { patternType, customMask: customPatternMask, reviewLink } = settings;
      to.emit('cards', { cards: host.handOf(seat), playlistName, patternType, customPatternMask, reviewLink });
    },

    letIn(to: Pick<Phone, 'emit'>, seat: Seat) {
      seat.status = 'accepted';
      host.deal(to, seat);
      to.emit('request-response', { status: 'accepted', playerId: seat.playerId, playerName: seat.name });
      const left = [...revealAt].map(([songId, at]) => [songId, Math.max(0, at - Date.now())]);
      to.emit('played-history', [...played], Object.fromEntries(left), [...unmarked]);
    },

    approve: (seat: Seat) => host.letIn(phones.to(seatRoom(seat.playerId)), seat),

    deny(seat: Seat) {
      seat.status = 'denied';
      const { playerId, name: playerName } = seat;
      phones.to(seatRoom(playerId)).emit('request-response', { status: 'denied', playerId, playerName });
    },

    remove(seat: Seat) {
      seat.status = 'removed';
      phones.to(seatRoom(seat.playerId)).emit('removed-by-host', { playerId: seat.playerId });
    },

    change(next: Partial<PhoneSettings>) {
      Object.assign(settings, next);
      phones.emit('settings', settings);
    },

    play(...songIds: string[]) {
      for (const songId of songIds) {
        const { autoMarkEnabled, delaySeconds } = settings;
        if (autoMarkEnabled) unmarked.delete(songId);
        else if (!played.includes(songId)) unmarked.add(songId);
        played.push(songId);
        if (!revealAt.has(songId)) revealAt.set(songId, Date.now() + (autoMarkEnabled ? delaySeconds * 1000 : 0));
        const autoMark = !unmarked.has(songId);
        (autoMark ? phones : phones.to(PAPER_ROOM)).emit('song-played', songId, { autoMark });
      }
    },
  };

  const join = (phone: Phone, data: Record<string, unknown>) => {
    if (String(data.code).toUpperCase() !== code) {
      phone.emit('request-response', { status: 'invalid_code', message: INVALID_CODE_MESSAGE });
      return;
    }
    const known = [...seats.values()].find(
      ({ deviceId, status }) => deviceId === data.deviceId && (status === 'pending' || status === 'accepted'),
    );
    const seat: Seat = known ?? {
      playerId: randomUUID(),
      name: String(data.name),
      status: 'pending',
      cards: Math.min(Number(data.cards), settings.maxCardsPerPlayer),
      deviceId: String(data.deviceId),
    };
    seats.set(seat.playerId, seat);
    phone.join(seatRoom(seat.playerId));
    phone.join(PAPER_ROOM);
    if (seat.status === 'accepted') {
      host.letIn(phone, seat);
      return;
    }
    phone.emit('request-pending', { playerId: seat.playerId });
    if (accepts) host.approve(seat);
  };

  const resume = (phone: Phone, data: Record<string, unknown>) => {
    const seat = seats.get(String(data.playerId));
    if (data.gameCode !== code) phone.emit('resume-failed', { message: GAME_NOT_ACTIVE_MESSAGE });
    else if (!seat) phone.emit('resume-failed', { message: PLAYER_NOT_FOUND_MESSAGE });
    else if (seat.status === 'removed') phone.emit('removed-by-host', { playerId: seat.playerId });
    else {
      phone.join(seatRoom(seat.playerId));
      phone.join(PAPER_ROOM);
      phone.emit('settings', settings);
      const { playerId, name: playerName, status } = seat;
      if (status === 'pending') phone.emit('request-pending', { playerId });
      else if (status === 'denied') phone.emit('request-response', { status, playerId, playerName });
      else host.letIn(phone, seat);
    }
  };

  const call = (data: Record<string, unknown>): CallAnswer => {
    const seat = seats.get(String(data.playerId));
    if (!seat) return { success: false, error: PLAYER_NOT_FOUND_MESSAGE };
    if (!host.handOf(seat).some(({ number }) => number === data.cardNumber)) {
      return { success: false, error: INVALID_CARD_MESSAGE };
    }
    phones.emit('bingo-called', { message: BINGO_CALLED_MESSAGE });
    return { success: true };
  };

  phones.on('connection', (phone) => {
    const hear = (event: string, take: (data: Record<string, unknown>, answer: (answer: unknown) => void) => void) =>
      phone.on(event, (...args) => {
        const { data, answer } = phoneArgs(args);
        heard.push({ event, data });
        take(data, answer ?? (() => {}));
      });
    phone.emit('settings', settings);
    hear('join-request', (data) => join(phone, data));
    hear('resume-session', (data) => resume(phone, data));
    hear('get-settings', (_data, answer) => answer(settings));
    hear('call-bingo', (data, answer) => {
      if (host.answerCall === undefined) answer(call(data));
      else if (host.answerCall) answer(host.answerCall);
    });
  });

  return host;
};

export type PhoneHost = ReturnType<typeof runPhoneHost>;
