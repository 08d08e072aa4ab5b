/** The relay's side of its talk with hosts. */
import type { Server } from 'socket.io';
import { HOST_NAMESPACE, HOST_PROTOCOL } from '../../lib/vendor/relay-host/messages.ts';
import type { Clocks } from './clocks.ts';
import { Game, type Holder, type HostSocket } from './game.ts';
import { missingPictures, takePictures } from './held-pictures.ts';
import type { Switches } from './switches.ts';

const CHANGES_A_MINUTE = 30;

export interface HostDesk {
  games: Map<string, Game>;
  newCode(): string;
  /** Whose ticket this is, for the one time it can be used. */
  admit(ticket: unknown): Holder | undefined;
  receiptFor(game: Game): string;
  clocks: Clocks;
  switches: Switches;
}

const welcomeHost = (io: Server, host: HostSocket, desk: HostDesk) => {
  const { games, clocks, switches } = desk;
  const { holder } = host.data;
  // Times of this connection's changes, oldest first. A new connection starts with an empty list.
  const changes: number[] = [];

  const tooManyChanges = () => {
    const now = Date.now();
    // Times older than a minute are dropped, then this change is added and counted: the 30th
    // within a minute passes and the 31st does not. Refused changes count too, so a host that
    // keeps sending stays refused.
    while (changes[0] !== undefined && changes[0] < now - 60_000) changes.shift();
    return changes.push(now) > CHANGES_A_MINUTE;
  };

  // A packet that goes no further is neither heard nor answered.
  host.use((_packet, next) => {
    if (switches.hosts !== 'silent') next();
  });

  host.on('open', ({ meta }, answer) => {
    if (switches.refuseOpen) return answer({ error: switches.refuseOpen });
    if (host.data.game) return answer({ error: 'already-open' });
    // An account has one running game at a time, whichever machine opened it. For a game that has
    // already ended this does nothing.
    for (const earlier of games.values()) {
      if (earlier.holder.account === holder.account) earlier.endWithoutHost('replaced');
    }
    const code = desk.newCode();
    const game = new Game(code, holder, () => io.of(`/${code}`), clocks);
    games.set(code, game);
    game.settle(meta);
    const pictures = takePictures(game.pictures, meta);
    game.attach(host);
    answer({ code, receipt: desk.receiptFor(game), ...pictures });
  });

  host.on('reclaim', ({ code, meta }, answer) => {
    if (switches.refuseReclaim) return answer({ error: switches.refuseReclaim });
    const game = games.get(code);
    // The same account on another machine cannot take the game over. An unknown, ended or foreign
    // game gets the same answer.
    if (!game || game.ended || game.holder.account !== holder.account || game.holder.machine !== holder.machine) {
      return answer({ ok: false });
    }
    const { host: earlier } = game;
    if (earlier && earlier !== host) {
      // Has to come before the disconnect: the old connection's disconnect handler would otherwise
      // find its game and could suspend it.
      earlier.data.game = undefined;
      earlier.emit('superseded');
      earlier.disconnect();
    }
    game.settle(meta);
    game.attach(host);
    // Phones may have come or gone while the host was away, so it gets the ids of those connected
    // now.
    answer({ ok: true, sids: [...game.phones.sockets.keys()], ...missingPictures(game.pictures, meta) });
  });

  host.on('hb', (answer) => {
    // Starts the wait for silence afresh, by default 15 seconds.
    host.data.game?.heard();
    answer({});
  });
  // Allows a longer silence while a picture is on its way. The next heartbeat sets the usual wait
  // again.
  host.on('logoComing', () => host.data.game?.heard(clocks.pictureSilence));

  host.on('meta', ({ meta }, answer) => {
    const { game } = host.data;
    if (!game) return answer({ error: 'no-game' });
    if (tooManyChanges()) return answer({ error: 'rate-limited' });
    game.settle(meta);
    answer({ ok: true, ...takePictures(game.pictures, meta) });
  });

  host.on('end', (last, answer) => {
    // Ending clears the game from this connection, so the host can open another one on it.
    host.data.game?.end(last);
    answer({ ok: true });
  });

  // These act within the host's own game. Without a game they do nothing, and no answer tells the
  // host so.
  host.on('emit', ({ target, event, args }) => host.data.game?.phonesOf(target).emit(event, ...args));
  host.on('roomLeaveAll', ({ target, room }) => host.data.game?.phonesOf(target).socketsLeave(room));
  host.on('kick', ({ target }) => host.data.game?.phonesOf(target).disconnectSockets());
  // A phone that has left in the meantime is passed over.
  host.on('join', ({ sid, room }) => host.data.game?.phones.sockets.get(sid)?.join(room));
  host.on('leave', ({ sid, room }) => host.data.game?.phones.sockets.get(sid)?.leave(room));

  host.on('disconnect', () => {
    const { game } = host.data;
    // A game that has ended or moved to another connection must not be suspended when the old
    // connection closes.
    if (game?.host === host) game.suspend();
  });
};

export const serveHosts = (io: Server, desk: HostDesk) => {
  const hosts = io.of(HOST_NAMESPACE);
  hosts.use((socket, next) => {
    // Closes the connection underneath without calling next, so the host gets no error to read.
    if (desk.switches.hosts === 'cut') return socket.conn.close();
    const { ticket, protocol } = socket.handshake.auth;
    const holder = desk.admit(ticket);
    if (!holder) return next(new Error('This ticket is not valid.'));
    if (protocol !== HOST_PROTOCOL) return next(new Error('This version of the protocol is not spoken here.'));
    // Must be set before next, because welcomeHost reads the holder as soon as the connection is
    // made.
    socket.data.holder = holder;
    next();
  });
  hosts.on('connection', (socket) => welcomeHost(io, socket as unknown as HostSocket, desk));
};
