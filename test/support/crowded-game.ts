/** A phone game whose relay has a process of its own, as on any other night, with players who all hold cards. */
import './desktop.ts';

import { type ChildProcess, fork } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { join } from 'node:path';
import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneNamespace } from '../../lib/common/relay/phones.ts';
import { createRelayHost } from '../../lib/vendor/relay-host/index.ts';
import { generateCardsForPlaylist } from '../../main/cards/index.ts';
import { insertRow, run, transaction } from '../../main/database/index.ts';
import { currentDigitalGame } from '../../main/game/index.ts';
import { startDigitalGame } from '../../main/phone-game/start.ts';
import { openTestDatabase } from './database.ts';

const SONGS = 60;

/**
 * `fork` opens a message channel to the child, which `told` and `relay.send` depend on; the file
 * name is resolved beside this module, not against the working directory.
 */
export const startProcess = (file: string) => fork(join(import.meta.dirname, file));
/** What the process says next. */
export const told = async (child: ChildProcess): Promise<string> => (await once(child, 'message'))[0];

/** Twice as many cards as players who hold two each, which leaves some for others. */
export const openCrowdedGame = async (players: number, cards = 2 * players) => {
  // Has to come first: it puts a new database in place, and every statement below writes to that
  // one.
  openTestDatabase();
  run(`INSERT INTO playlists (id, name) VALUES ('hits', 'Hits')`);
  run(`UPDATE game_settings SET current_playlist_id = 'hits'`);
  // The generator is not passed the number of cards, so it has to stand in the settings before
  // `generateCardsForPlaylist` runs.
  run(`INSERT INTO card_generation_settings (number_of_cards) VALUES (?)`, cards);
  transaction(() => {
    for (let song = 0; song < SONGS; song += 1) {
      // One id serves as the key of the video and of its playlist row, which is possible because
      // they are in different tables.
      const id = randomUUID();
      insertRow('videos', {
        id,
        filename: `${song}.mp4`,
        title: `The Title of Song ${song}`,
        artist: `Artist ${song}`,
      });
      insertRow('playlist_videos', { id, playlistId: 'hits', videoId: id });
    }
  });
  const deck = generateCardsForPlaylist('hits', 5, true);
  if (!deck.success) throw new Error(deck.message);

  const relay = startProcess('relay-process.ts');
  // The first message of the process is its address; nothing can connect before it has come.
  const url = await told(relay);
  const host = createRelayHost({
    url,
    getTicket: () => {
      // Starts to listen before it asks, so that the answer cannot come unheard. `told` takes
      // whichever message is next, so two requests under way at once would both get the first
      // ticket.
      const ticket = told(relay);
      relay.send('the host');
      return ticket;
    },
  });
  const { log } = console;
  console.log = () => {};
  // The start calls back for its connection: the room is opened at the relay, and the code it
  // hands out becomes the code of the game. Ending the game sends nothing and closes nothing here.
  const started = await startDigitalGame('hits', async () => {
    const { code } = await host.open();
    const phones = host.ns as unknown as PhoneNamespace<HostEvents>;
    const done = async () => {};
    return { code, url, phones, onRelay: true, sendGameOver: done, close: done };
  });
  // Put back before the result is looked at, so that the throw below does not leave the console
  // mute.
  console.log = log;
  if (!started.success) throw new Error(started.error);

  const playerIds = Array.from({ length: players }, () => randomUUID());
  transaction(() => {
    for (const [index, id] of playerIds.entries()) {
      // Consecutive pairs without overlap: index 0 holds 1 and 2, index 1 holds 3 and 4. The
      // highest number given out is 2 * players, so a smaller `cards` does not cover everybody.
      const issuedCards = JSON.stringify([2 * index + 1, 2 * index + 2]);
      // An imported binding is live: this reads the game as it stands now, after the start, not as
      // it was at import.
      const gameId = currentDigitalGame?.id;
      insertRow('players', { id, gameId, name: `Player ${index}`, status: 'accepted', requestedCards: 2, issuedCards });
    }
  });
  return { gameCode: started.code, address: `${url}/${started.code}`, playerIds };
};
