/*
 * Plays whole nights on PlaybackController against a fake core and a fake screen, on a clock that
 * moves when a test says so. openNight builds the night, start and pass bring it to a certain
 * moment, and a test then presses a button or breaks something. What follows is compared in
 * several places that have to agree: what the player sounds, what the room was sent, what the core
 * has stored, and what the engine's snapshot tells the host. The fake player's position stays
 * where goTo puts it, so a song doesn't end just because time passes.
 */
import assert from 'node:assert/strict';
import { beforeEach, describe, mock, test } from 'node:test';
import { dice } from '../../../../test/support/dice.ts';
import { createFakeCore, FakeScreen, fileUrl, gapSounds } from '../../../../test/support/fake-night.ts';
import { PlaybackController } from './playback-controller.ts';

beforeEach(() => {
  // The reset drops timers that an earlier test left waiting, and enabling mocks that are already
  // on would throw. setImmediate stays real, because pass relies on it.
  mock.timers.reset();
  mock.timers.enable({ apis: ['setTimeout', 'setInterval'] });
});

/** Lets time pass, and everything that waits for it go on. */
const pass = async (milliseconds: number) => {
  // The clock moves in steps of 10 ms, with a real turn of the event loop after each, so that a
  // promise settled by one timer can set the next timer before time goes on. One large tick would
  // run past such chains. The first tick is 0 and lets go what is already due: pass(20) ticks 0,
  // 10 and 10. A length that is no multiple of 10 is rounded down.
  for (let left = milliseconds; left >= 0; left -= 10) {
    mock.timers.tick(left === milliseconds ? 0 : 10);
    await new Promise(setImmediate);
  }
};

const openNight = async (titles: readonly string[] = ['One', 'Two', 'Three', 'Four']) => {
  const core = createFakeCore(titles);
  const player = new FakeScreen();
  const engine = new PlaybackController();
  engine.attach(player as unknown as HTMLElement);
  // The refresh and the clock run side by side: an answer that waits for a mocked timer would not
  // come if the refresh were awaited before time moves.
  await Promise.all([engine.refreshFromDb(), pass(10)]);
  const startedInRoom = () =>
    core.room
      .filter(({ channel }) => channel === 'play-game-video')
      .map(({ data }) => (data as { title: string }).title);
  return {
    core,
    player,
    engine,
    startedInRoom,
    // The core's list has the latest song first; turned round, it reads in the order of play.
    recorded: () => core.played.map(({ videoId }) => videoId).reverse(),
    waiting: () => core.queue.map(({ videoId }) => videoId),
  };
};

type Night = Awaited<ReturnType<typeof openNight>>;

const start = async ({ engine }: Night) => {
  // The promise isn't awaited here, since the start may need the clock that the next line moves.
  engine.start('party');
  await pass(100);
};

test('songs play through untouched: each from its start, recorded in order, and the game rests started', async () => {
  const night = await openNight(['One', 'Two', 'Three']);
  const { core, player, engine } = night;
  await start(night);
  for (const title of ['One', 'Two', 'Three']) {
    assert.equal(player.sounds(fileUrl(title)), true, title);
    // The songs of the fake night begin 10 seconds into their files. Positions given to goTo count
    // from the beginning of the file, so 22 is 12 seconds into the song.
    assert.equal(player.currentTime, 10);
    player.goTo(199.6);
    assert.equal(player.sounds(fileUrl(title)), true, 'not over yet');
    player.goTo(199.8);
    await pass(100);
  }
  // An empty queue doesn't end the game: it stays started, with its history id, until the host
  // stops it.
  const { isGameStarted, isPlaying, currentSong, nextSong, gameHistoryId } = engine.snapshot();
  assert.deepEqual(
    { isGameStarted, isPlaying, currentSong, nextSong, gameHistoryId },
    { isGameStarted: true, isPlaying: false, currentSong: null, nextSong: null, gameHistoryId: 'tonight' },
  );
  assert.deepEqual(night.recorded(), ['One', 'Two', 'Three']);
  assert.deepEqual(night.startedInRoom(), ['One', 'Two', 'Three']);
  assert.deepEqual(core.toldPhones, ['One', 'Two', 'Three']);
  assert.deepEqual(night.waiting(), []);
});

test("the host's phone knows the playlist and the next song before the first one plays", async () => {
  const { core, engine } = await openNight(['One', 'Two']);
  engine.showPlaylist('Party');
  const { nextSong, playlistName, queueCount, isGameStarted } = core.statuses.at(-1) ?? {};
  assert.deepEqual([nextSong, playlistName, queueCount, isGameStarted], ['Artist - One', 'Party', 2, false]);
  // No time passes between the move and the check, so the new status has to go out within the call
  // itself.
  engine.moveQueueItem(1, 'top');
  assert.equal(core.statuses.at(-1)?.nextSong, 'Artist - Two');
});

test('however fast the host presses, the room hears, sees and has recorded one and the same song', async () => {
  for (let seed = 1; seed <= 150; seed++) {
    mock.timers.reset();
    mock.timers.enable({ apis: ['setTimeout', 'setInterval'] });
    // Seeded dice make a run repeatable: the seed and the list of presses in the failure message
    // are enough to play it again.
    const random = dice(seed);
    // Forty songs are more than 15 presses can use up, so the night can't end for want of songs.
    const titles = Array.from({ length: 40 }, (_, index) => `Song ${index}`);
    const night = await openNight(titles);
    const { core, player, engine } = night;
    core.latency = () => random() * 40;
    player.loading = () => random() * 900;
    core.general.logo_image_file = '/logo.png';
    if (seed % 3 === 0) Object.assign(core.game, { sound_effects: 1, sound_effect_id: 'gong' });

    const presses = [
      () => engine.skipToNext(),
      () => engine.skipToNext(),
      () => engine.fadeToNext(),
      () => engine.togglePlayPause(),
      () => engine.pauseForCheck(),
      () => player.goTo(199.8),
    ];
    const said: string[] = [];
    engine.start('party');
    for (let turn = 0; turn < 15; turn++) {
      // Waits of 0 to 690 ms, against loads of up to 900 ms and core answers of up to 40 ms, let
      // presses fall in the middle of a change of songs.
      await pass(10 * Math.floor(random() * 70));
      const press = Math.floor(random() * presses.length);
      said.push(String(press));
      presses[press]?.();
    }
    await pass(3000);
    // Whatever was paused, one press goes on.
    if (!engine.isPlaying) engine.togglePlayPause();
    await pass(3000);

    const context = `seed ${seed}: ${said.join(' ')}`;
    const title = engine.snapshot().currentSong?.replace('Artist - ', '') ?? '';
    assert.equal(engine.isPlaying, true, context);
    assert.equal(player.sounds(fileUrl(title)), true, context);
    assert.equal(player.volume, 1, context);
    assert.equal(night.startedInRoom().at(-1), title, context);
    assert.equal(night.recorded().at(-1), title, context);
    // Both directions count: a song that was skipped before it sounded must not be recorded, and
    // one that sounded must not be missing.
    assert.deepEqual(night.recorded().map(fileUrl), [...player.heard], context);
    assert.deepEqual(
      night.waiting(),
      engine.queue.map(({ videoId }) => videoId),
      context,
    );

    await Promise.all([engine.stop(), pass(2000)]);
    assert.equal(player.src, '', context);
  }
});

describe('Stop ends what was on its way, and the next game starts with its own song', () => {
  // Each entry brings a fresh night to one moment and returns while that moment still lasts, so
  // that Stop falls into it.
  const moments: [string, (night: Night) => Promise<unknown>][] = [
    ['the first song is looked up', async ({ engine }) => void engine.start('party')],
    [
      'a song loads',
      async (night) => {
        await start(night);
        // The load takes 5000 ms and 100 pass, so Stop comes long before the song could sound.
        night.player.loading = () => 5000;
        night.engine.skipToNext();
        await pass(100);
      },
    ],
    [
      'the sound between two songs is heard',
      async (night) => {
        Object.assign(night.core.game, { sound_effects: 1, sound_effect_id: 'gong' });
        await start(night);
        night.engine.skipToNext();
        await pass(300);
        assert.equal(gapSounds(), true);
      },
    ],
    [
      'a song fades',
      async (night) => {
        await start(night);
        // The fade takes a second; after 500 ms the old song is halfway down.
        night.engine.fadeToNext();
        await pass(500);
      },
    ],
  ];
  for (const [moment, reach] of moments) {
    test(`while ${moment}`, async () => {
      const night = await openNight();
      const { core, player, engine } = night;
      core.latency = () => 5;
      await reach(night);
      await Promise.all([engine.stop(), pass(200)]);
      assert.deepEqual([player.src, gapSounds(), engine.isGameStarted], ['', false, false]);

      // Time for leftovers of the stopped game to show themselves before the next playlist is
      // loaded.
      await pass(1000);
      core.game.sound_effects = 0;
      player.loading = () => 0;
      core.load(['Eleven', 'Twelve']);
      await Promise.all([engine.refreshFromDb(), pass(50)]);
      await start(night);
      // Longer than the 5000 ms of the load that was given up: if it still came through, it would
      // now replace Eleven or take a song from the queue.
      await pass(7000);
      assert.equal(player.sounds(fileUrl('Eleven')), true);
      assert.deepEqual([night.recorded(), night.waiting()], [['Eleven'], ['Twelve']]);
    });
  }
});

test('a press that comes twice counts once', async () => {
  const night = await openNight();
  const { core, player, engine } = night;
  engine.start('party');
  engine.start('party');
  await pass(900);
  assert.equal(core.calls.filter((call) => call === 'game.recordHistory').length, 1);
  assert.equal(player.sounds(fileUrl('One')), true);

  // The rest is how long a button ignores further presses. For Next it is 500: the press at 480 ms
  // does nothing, the one at 580 counts. Since 580 is only 100 ms after the ignored press, this
  // also shows that an ignored press doesn't begin the rest anew.
  const cases: [() => void, rest: number, once: string, afterRest: string][] = [
    [() => engine.skipToNext(), 500, 'Two', 'Three'],
    [() => engine.togglePlayPause(), 400, 'paused', 'Three'],
  ];
  const state = () => (engine.isPlaying ? engine.snapshot().currentSong?.replace('Artist - ', '') : 'paused');
  for (const [press, rest, once, afterRest] of cases) {
    press();
    await pass(rest - 20);
    press();
    await pass(100);
    assert.equal(state(), once);
    press();
    await pass(600);
    assert.equal(state(), afterRest);
  }
});

test('a pause at whatever moment of a change of songs holds in both rooms, and no song counts that nobody heard', async () => {
  // The pause is tried at every 10 ms of the change, before, during and after the load of 60 ms. A
  // fresh night for each keeps one moment from colouring the next.
  for (let moment = 0; moment <= 200; moment += 10) {
    const night = await openNight();
    const { core, player, engine } = night;
    await start(night);
    player.loading = () => 60;
    engine.skipToNext();
    await pass(moment);
    engine.pauseForCheck();
    // Copied at the moment of the pause: whatever sounds or is recorded afterwards would make the
    // two lists differ.
    const heard = [...player.heard];
    core.room.length = 0;
    await pass(4000);
    assert.deepEqual([engine.isPlaying, player.sounds(player.src)], [false, false], `after ${moment} ms`);
    assert.equal(night.startedInRoom().length, 0, `after ${moment} ms`);
    assert.deepEqual(night.recorded().map(fileUrl), heard, `after ${moment} ms`);
  }
});

test('until the next song sounds no press skips it, unless it takes long', async () => {
  const night = await openNight();
  const { player, engine } = night;
  await start(night);
  player.loading = () => 1500;
  engine.fadeToNext();
  assert.equal(engine.snapshot().isFading, true);
  // The presses come at 700 ms, within the fade, and at 1400 and 2100, while the next song loads
  // for its 1500 ms. Had one of them counted, Two would have been skipped.
  for (const press of [() => engine.fadeToNext(), () => engine.skipToNext(), () => engine.fadeToNext()]) {
    await pass(700);
    press();
  }
  await pass(1500);
  assert.equal(player.sounds(fileUrl('Two')), true);
  assert.deepEqual([engine.snapshot().isFading, night.recorded()], [false, ['One', 'Two']]);
});

test('a song cut off before it was heard is not recorded and does not come again; one that is heard is stored first', async () => {
  const night = await openNight();
  const { core, player, engine } = night;
  await start(night);
  // Stored as played first, taken from the queue second: if the night breaks off between the two,
  // the song stands in both lists and not in neither.
  const order = core.calls.filter((call) => ['game.addToPlayed', 'game.removeFromQueue'].includes(call));
  assert.deepEqual(order, ['game.addToPlayed', 'game.removeFromQueue']);

  player.loading = () => 4000;
  engine.skipToNext();
  // After 2100 ms of loading, Next is allowed to give the song up. Until then Two is the current
  // song but still in the stored queue, because it leaves only once it is heard or skipped.
  await pass(2100);
  assert.deepEqual([engine.snapshot().currentSong, night.waiting()], ['Artist - Two', ['Two', 'Three', 'Four']]);
  engine.skipToNext();
  await pass(4200);
  assert.equal(player.sounds(fileUrl('Three')), true);
  assert.deepEqual([night.recorded(), night.waiting()], [['One', 'Three'], ['Four']]);
});

describe('a fade belongs to one song', () => {
  test('and gives the volume back to one that is paused', async () => {
    const night = await openNight();
    const { player, engine } = night;
    night.core.game.fade_in_fade_out = 4;
    await start(night);
    await pass(1000);
    // A fade-in of 4 seconds stands near a quarter after one second. The fade-out starts from
    // there and not from full volume, so half a second later it is below 0.15.
    assert.ok(player.volume > 0.2 && player.volume < 0.3, `${player.volume}`);
    engine.fadeToNext();
    await pass(500);
    assert.ok(player.volume < 0.15);
    engine.pauseForCheck();
    // The volume is back at once, with no time passed, and the fade is dropped: on resuming, One
    // plays on instead of giving way to Two.
    assert.equal(player.volume, 1);
    await pass(2000);
    engine.togglePlayPause();
    await pass(500);
    assert.equal(player.sounds(fileUrl('One')), true);
    engine.fadeToNext();
    await pass(1100);
    assert.equal(player.sounds(fileUrl('Two')), true);
  });

  test('a clip fades a second before its end, also after a pause in the fade', async () => {
    const night = await openNight();
    const { player, engine } = night;
    Object.assign(night.core.game, { clip_mode_enabled: 1, clip_seconds: 30 });
    await start(night);
    player.goTo(22);
    assert.equal(engine.snapshot().durationDisplay, '0:12 of 0:30 · Clip mode');
    // The clip runs from 10 to 40 and its fade begins at 39. At 38.9 nothing may happen, however
    // long the clock runs.
    player.goTo(38.9);
    await pass(1100);
    assert.equal(player.sounds(fileUrl('One')), true);
    player.goTo(39);
    await pass(500);
    engine.togglePlayPause();
    await pass(2000);
    assert.deepEqual([player.src, player.volume], [fileUrl('One'), 1]);
    engine.togglePlayPause();
    // Still beyond the fade point, so the fade begins again from full volume and needs its whole
    // second before Two can start.
    player.goTo(39.5);
    await pass(1100);
    assert.equal(player.sounds(fileUrl('Two')), true);
  });
});

test('a song that cannot be read is passed over and counts for nobody; the second in a row waits for the host', async () => {
  const night = await openNight();
  const { core, player, engine } = night;
  player.broken.add(fileUrl('One'));
  await start(night);
  await pass(100);
  assert.deepEqual([night.recorded(), night.startedInRoom(), core.toldPhones], [['Two'], ['Two'], ['Two']]);

  for (const title of ['Three', 'Four']) player.broken.add(fileUrl(title));
  // A song that fails goes behind the others. One failed at the start, so the queue is Three,
  // Four, One. The first Next tries Three, passes on to Four and stops there as the second failure
  // in a row. Nothing has sounded since, so the next presses stop at once, at One and then at
  // Three, which leaves Four at the front.
  for (const song of ['Four', 'One', 'Three']) {
    engine.skipToNext();
    await pass(600);
    assert.deepEqual(engine.snapshot().problem, {
      song: `Artist - ${song}`,
      reason: 'its file could not be read',
    });
  }
  assert.deepEqual([night.recorded(), engine.queue.length], [['Two'], 3]);
  player.broken.clear();
  engine.skipToNext();
  await pass(600);
  assert.equal(player.sounds(fileUrl('Four')), true);
});

test('when the file of a song is gone the game waits, and uses up no song', async () => {
  const night = await openNight();
  const { core, player, engine } = night;
  await start(night);
  const gone = ['Two', 'Three', 'Four'];
  for (const title of gone) {
    player.broken.add(fileUrl(title));
    core.missingFiles.add(`/songs/${title}.mp4`);
  }
  core.general.logo_image_file = '/logo.png';
  // While the game waits, all three buttons mean the same: try the next song. The problem moves
  // from Two to Three to Four, yet the stored queue keeps them all.
  const presses = [() => engine.skipToNext(), () => engine.togglePlayPause(), () => engine.fadeToNext()];
  for (const [index, press] of presses.entries()) {
    press();
    await pass(600);
    assert.equal(engine.snapshot().problem?.song, `Artist - ${gone[index]}`);
    const inRoom = core.room.filter(({ channel }) => /logo|play-game-video/.test(channel));
    assert.equal(inRoom.at(-1)?.channel, 'show-logo');
  }
  assert.deepEqual(night.waiting(), gone);
  // The files stay listed in core.missingFiles, and Next plays all the same: a song is tried
  // before it is called gone.
  player.broken.clear();
  engine.skipToNext();
  await pass(600);
  assert.deepEqual([engine.isPlaying, engine.snapshot().problem, night.waiting().length], [true, null, 2]);
});

test('songs that a full disk keeps from being stored count all the same, and are stored in their order once there is room', async () => {
  const night = await openNight();
  const { core, engine } = night;
  core.failing.add('game.addToPlayed');
  await start(night);
  engine.skipToNext();
  await pass(100);
  const known = () => [engine.played.map(({ videoId }) => videoId), engine.snapshot().whyNotStored];
  assert.deepEqual(known(), [['Two', 'One'], 'game.addToPlayed failed']);
  // A song leaves the stored queue only after it is stored as played, so with that step failing
  // all four still wait there, while the engine's own list already counts two.
  assert.deepEqual([night.recorded(), night.waiting().length], [[], 4], 'after a crash they would play again');
  core.failing.clear();
  // Long enough for the engine to try again by itself, without a press from the host.
  await pass(10_100);
  assert.deepEqual(known(), [['Two', 'One'], null]);
  assert.deepEqual(
    [night.recorded(), night.waiting()],
    [
      ['One', 'Two'],
      ['Three', 'Four'],
    ],
  );
});

test('a round that was cut off after its last song starts without one, for its cards to be checked', async () => {
  const night = await openNight([]);
  const { core, engine } = night;
  // With nothing waiting and nothing played there is no round to take up, so the start is refused.
  // One played song in the core is enough to change that.
  await assert.rejects(engine.start('party'), /Queue is empty/);
  core.played = [{ videoId: 'One' }];
  await Promise.all([engine.refreshFromDb(), pass(1000)]);
  await start(night);
  const { isGameStarted, gameHistoryId, currentSong, waitsFor } = engine.snapshot();
  assert.deepEqual([isGameStarted, gameHistoryId, currentSong, waitsFor], [true, 'tonight', null, null]);
});

test('a drive that is pulled out in the middle of a song is told, and Next goes on; a slow one is waited for', async () => {
  const night = await openNight();
  const { core, player, engine } = night;
  await start(night);
  player.runDry();
  await pass(5000);
  // The player has run dry but the file is still there, so five seconds of silence are not yet a
  // failure.
  assert.equal(player.sounds(fileUrl('One')), true);

  core.missingFiles.add('/songs/One.mp4');
  await pass(2500);
  const { problem, waitsFor, isPlaying } = engine.snapshot();
  assert.deepEqual([problem?.song, waitsFor, isPlaying, player.src], ['Artist - One', 'next', false, '']);
  assert.equal(
    core.room.some(({ channel }) => channel === 'clear-game-video'),
    true,
  );
  // One stays recorded, as it was heard before the drive went; Next takes Two and doesn't try One
  // again.
  engine.skipToNext();
  await pass(100);
  assert.equal(player.sounds(fileUrl('Two')), true);
  assert.deepEqual(
    [night.recorded(), night.waiting()],
    [
      ['One', 'Two'],
      ['Three', 'Four'],
    ],
  );
});

test('a Game Window that opens in the middle of a song joins in where the song is, and stands still with it', async () => {
  const night = await openNight();
  const { core, player, engine } = night;
  await start(night);
  player.goTo(75);
  for (const paused of [false, true]) {
    if (paused) engine.pauseForCheck();
    core.room.length = 0;
    engine.showInRoom();
    // The song has to come before the pause, or the window would have nothing to hold still. While
    // the song plays no second message is sent, hence undefined.
    const [song, next] = core.room;
    assert.equal(song?.channel, 'play-game-video');
    const { title, startTime } = song.data as { title: string; startTime: number };
    assert.deepEqual([title, startTime], ['One', 75]);
    assert.deepEqual(next, paused ? { channel: 'play-pause', data: 'pause' } : undefined);
  }
});

test('a card that is checked between two songs holds the next one back until the host plays on', async () => {
  for (const goOn of ['togglePlayPause', 'skipToNext', 'fadeToNext'] as const) {
    const night = await openNight();
    await start(night);
    night.engine.skipToNext();
    night.engine.pauseForCheck();
    await pass(2000);
    assert.equal(night.engine.isPlaying, false);
    // The press lets go the song that was held back. Even Next plays Two here and doesn't skip to
    // Three.
    night.engine[goOn]();
    await pass(100);
    assert.equal(night.player.sounds(fileUrl('Two')), true, goOn);
  }
});

test('the song goes with its screen, and Next continues the game', async () => {
  const night = await openNight();
  const { engine } = night;
  await start(night);
  engine.attach(null);
  assert.deepEqual([engine.isGameStarted, engine.isPlaying], [true, false]);
  const player = new FakeScreen();
  engine.attach(player as unknown as HTMLElement);
  // Two presses in a row on the new screen bring one change of songs: Two plays, not Three.
  engine.togglePlayPause();
  engine.skipToNext();
  await pass(100);
  assert.equal(player.sounds(fileUrl('Two')), true);
});

test('songs that were moved leave the stored queue when they are played', async () => {
  const night = await openNight();
  const { engine } = night;
  night.core.latency = () => 20;
  // The three moves give Four, One, Two, Three, then Four, Two, One, Three, and the last changes
  // nothing, as Four is already at the top. They are pressed without waiting for the core, which
  // takes 20 ms for an answer.
  engine.moveQueueItem(3, 'top');
  engine.moveQueueItem(1, 'down');
  engine.moveQueueItem(0, 'up');
  await start(night);
  await pass(100);
  assert.deepEqual([night.recorded(), night.waiting()], [['Four'], ['Two', 'One', 'Three']]);
});

test('whatever fails when a game is put away, the rest is done and the next game can start', async () => {
  const night = await openNight();
  const { core, engine } = night;
  await start(night);
  core.failing.add('game.clearTables');
  // The expectation is attached before time passes; otherwise the rejection would come while
  // nobody listens, and Node would report it as unhandled.
  const stopped = assert.rejects(engine.stop(), /clearTables failed/);
  await pass(100);
  await stopped;
  // The steps after the failed one still run, in the order that putGameAway gives them, and the
  // host's phone is told last.
  assert.deepEqual(core.calls.slice(-4), [
    'settings.updateGame',
    'digital.reset',
    'game.stopWindow',
    'remote.sendStatus',
  ]);
  assert.equal(engine.isGameStarted, false);
  assert.equal(core.game.current_playlist_id, null);
});
