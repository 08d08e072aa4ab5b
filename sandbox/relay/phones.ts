/** The relay's side of its talk with players' phones, which it otherwise carries to their host and back unread. */
import type { Server } from 'socket.io';
import type { Game } from './game.ts';
import type { Switches } from './switches.ts';

/** Hosts have a name in small letters, so no code can be theirs. */
const GAME_NAMESPACE = /^\/[A-Z0-9]{1,16}$/;

/**
 * Socket.IO hands an error's `data` to the client with its `connect_error`, so the phone gets the
 * code there as well as in the message.
 */
const refusal = (code: string) => Object.assign(new Error(code), { data: { code } });

export const servePhones = (io: Server, games: ReadonlyMap<string, Game>, switches: Switches) => {
  const phones = io.of(GAME_NAMESPACE);
  const gameOf = (namespace: string) => games.get(namespace.slice(1));

  phones.use((phone, next) => {
    const game = gameOf(phone.nsp.name);
    if (switches.refusePhones) next(refusal(switches.refusePhones));
    else if (game?.ended) next(refusal('ended'));
    else next(game ? undefined : refusal('no-game'));
  });

  phones.on('connection', (phone) => {
    const game = gameOf(phone.nsp.name);
    // Phones are admitted before this runs, so the game is looked up again here by the namespace's
    // name.
    if (!game) return phone.disconnect();
    // Looked up for each message, because a returning host comes on another socket. While there is
    // none, or the switch says silent, the message is dropped.
    const toHost = () => (switches.hosts === 'silent' ? null : game.host);
    phone.emit('relay:game', { owner: game.holder.account });
    if (!game.host) phone.emit('relay:host-status', { online: false });
    toHost()?.emit('connection', { sid: phone.id });

    phone.onAny((event: string, ...args: unknown[]) => {
      // Socket.IO puts the acknowledgement last. It is taken off so that `args` holds data alone,
      // and the host's list of values is later spread into it.
      const answer = typeof args.at(-1) === 'function' ? (args.pop() as (...values: unknown[]) => void) : null;
      if (event === 'relay:ping') return answer?.();
      const message = { sid: phone.id, event, args };
      if (answer) toHost()?.emit('event', message, (values) => answer(...values));
      else toHost()?.emit('event', message);
    });
    phone.on('disconnect', (reason) => toHost()?.emit('player-disconnect', { sid: phone.id, reason }));
  });
};
