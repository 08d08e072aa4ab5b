/*
 * Tests the windows for bingo calls, join requests and the join screen from the outside, as a host
 * or a room would see them. Apart from the first test, which calls plain functions, each one opens
 * a page with openConsolePage and gives it a fake core whose answers are functions over local
 * variables. A test presses buttons or pushes core events, waits for text to appear, and then
 * looks at what the fake core was told. Changing those local variables is how a later read gets a
 * different answer.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { GameSettingsAnswer } from '../../../lib/common/game/settings.ts';
import type {
  AcceptedPlayer,
  BingoCallRecord,
  CallCheckAnswer,
  CallVerdicts,
  JoinAnswer,
} from '../../../lib/common/phone-game/answers.ts';
import { addCall } from '../../../lib/common/phone-game/waiting-calls.ts';
import type { RemoteCheckReport } from '../../../lib/common/remote/check-report.ts';
import { type CoreAnswers, openConsolePage } from '../../../test/support/core-api.ts';
import { until } from '../../../test/support/until.ts';
import { verdictOn } from './bingo-calls/waiting-calls.ts';

/**
 * A relay status with nothing to report. It is spread into the digital answers of every console
 * window here; the join screen test does without it.
 */
const allWell = { getRelayStatus: () => ({ offline: false, ended: false, pictureProblem: null }) };

/**
 * One id is enough for a player with a single call. The name carries markup on purpose: a row is
 * found by the literal text <b>ana</b>, which would not be there if the name were put in as HTML.
 */
const call = (callId: string, playerId = callId): BingoCallRecord => ({
  callId,
  playerId,
  playerName: `<b>${playerId}</b>`,
  cardNumber: 4,
  issuedCards: [4, 9],
  timeCalled: '2026-12-18T21:00:00.000Z',
});

// Ana's second call is left out and her first one keeps its place, so of three calls two remain.
test('a player waits once, and a verdict that is on its way is told from one that there is not', () => {
  const calls = [call('first', 'ana'), call('second', 'ana'), call('third', 'ben')].reduce(addCall, []);
  assert.deepEqual(
    calls.map(({ callId }) => callId),
    ['first', 'third'],
  );
  // The calls are made at 21:00:00, so 21:00:01 stands for verdicts that came after the call and
  // 20:59:59 for verdicts from before it.
  const at = (time: string) => ({ receivedAt: Date.parse(time), failed: false });
  const cards = [{ cardNumber: 4, isWin: true }];
  // A missing verdict means two things. If the verdicts are newer than the call, none is coming
  // and the answer is null; if they are older, it is still being read. With nothing received yet,
  // a failed read gives null too, so a row does not wait for ever.
  const cases = [
    [{ verdicts: { first: cards }, ...at('2026-12-18T21:00:01Z') }, cards],
    [{ verdicts: { first: null }, ...at('2026-12-18T21:00:01Z') }, null],
    [{ verdicts: {}, ...at('2026-12-18T21:00:01Z') }, null],
    [{ verdicts: {}, ...at('2026-12-18T20:59:59Z') }, 'reading'],
    [{ verdicts: {}, receivedAt: 0, failed: false }, 'reading'],
    [{ verdicts: {}, receivedAt: 0, failed: true }, null],
  ] as const;
  for (const [known, verdict] of cases) assert.deepEqual(verdictOn(call('first'), known), verdict);
});

// Ben's check fails and Ana's succeeds, then the host's phone tries to start another check and
// ends the one that is showing. The order of the steps matters, because the reported states are
// compared as one sequence.
test('a call is checked, shown and ended, also from the phone of the host', async () => {
  const told: string[] = [];
  const reports: RemoteCheckReport[] = [];
  let cleared = false;
  const verdicts: CallVerdicts = { 1: [{ cardNumber: 4, isWin: true }], 2: [{ cardNumber: 4, isWin: false }] };
  // Ana's call names card 4, yet the answer puts card 9 on the screen. The row must show card 4
  // from the verdict, and the result must name card 9 from the answer.
  const answers: Record<string, CallCheckAnswer> = {
    ana: {
      success: true,
      isWin: true,
      cardNumber: 9,
      cards: [
        { cardNumber: 4, isWin: true },
        { cardNumber: 9, isWin: true },
      ],
      resultAudioFile: null,
      unseen: false,
    },
    ben: { error: 'That call is gone' },
  };
  const core: CoreAnswers = {
    digital: {
      ...allWell,
      getBingoCalls: () => [call('1', 'ana'), call('2', 'ben')],
      getBingoCallVerdicts: () => verdicts,
      clearBingoCalls: () => {
        cleared = true;
        return { success: true };
      },
    },
    game: {
      checkBingo: ({ callId, playerId }) => {
        // A checked call has no verdict any more, while Ben's stays because his check fails.
        if (playerId === 'ana') delete verdicts[callId];
        return answers[playerId] ?? { error: 'unknown' };
      },
      // void drops the new length that push returns, so the handler answers with nothing.
      sendToWindow: (channel) => void told.push(channel),
    },
    sounds: { list: () => [] },
    remote: { reportCheck: (report) => void reports.push(report) },
    settings: { getGame: () => ({}) as GameSettingsAnswer, updateGame: () => ({ success: true }) },
  };
  const { page, push } = await openConsolePage(core, { name: 'bingo-calls', width: 600, height: 400 });
  await page.getByText('Bingo Calls (2 pending)').waitFor();
  const row = (name: string) => page.getByRole('listitem').filter({ hasText: name });
  await row('<b>ben</b>').getByText('No bingo', { exact: true }).waitFor();
  await row('<b>ben</b>').getByRole('button').click();
  await page.getByText('That call is gone').waitFor();
  assert.equal(reports.at(-1)?.state, 'error');

  await row('<b>ana</b>').getByText('Bingo on card #4').waitFor();
  await row('<b>ana</b>').getByRole('button').click();
  await page.getByText('2 cards have bingo. Card #9 is showing on the game screen.').waitFor();
  // Ana's result is still showing when this arrives, so it is refused and no second check starts.
  // The end-check after it belongs to Ana's.
  const second = { action: 'check-call', callId: '2', playerId: 'ben', call: call('2', 'ben') };
  await push('digital.onRemoteCallsCommand', second);
  await push('digital.onRemoteCallsCommand', { action: 'end-check', fullHouse: true });
  await page.getByText('Pattern switched to Full House').waitFor();
  // Ending the check clears both the video and the card from the game screen.
  assert.deepEqual(told, ['hide-overlay-video', 'hide-card-overlay']);
  assert.deepEqual(
    reports.map(({ state }) => state),
    ['busy', 'error', 'busy', 'result', 'refused', 'done'],
  );
  await page.getByText('Bingo Calls (1 pending)').waitFor();
  // The browser closes only windows that a page has opened.
  await page.evaluate("window.close = () => document.body.setAttribute('data-closed', '')");
  // Only Ben's call is left and its verdict is no bingo, so one press is enough and no question
  // comes first.
  await page.getByRole('button', { name: 'Clear & Close' }).click();
  await page.locator('[data-closed]').waitFor();
  assert.ok(cleared);
});

// Three winning calls, of which Cleo's had won before. Ana's and Ben's must hold back both Full
// House and clearing until they are checked; Cleo's must hold back neither.
test('calls that are right are not lost to Full House, nor to one press on Clear & Close', async () => {
  const saved: object[] = [];
  const reports: RemoteCheckReport[] = [];
  const win = { cardNumber: 4, isWin: true };
  const verdicts: CallVerdicts = { 1: [win], 2: [win], 3: [{ ...win, wonBefore: true }] };
  let cleared = 0;
  const core: CoreAnswers = {
    digital: {
      ...allWell,
      getBingoCalls: () => [call('1', 'ana'), call('2', 'ben'), call('3', 'cleo')],
      getBingoCallVerdicts: () => verdicts,
      clearBingoCalls: () => {
        cleared += 1;
        return { success: true };
      },
    },
    game: {
      checkBingo: ({ callId }) => {
        // The cards are read before the verdict is deleted, as the answer still needs them.
        const cards = verdicts[callId] ?? [];
        delete verdicts[callId];
        return { success: true, isWin: true, cardNumber: 4, cards, resultAudioFile: null, unseen: false };
      },
      sendToWindow: () => {},
    },
    sounds: { list: () => [] },
    remote: { reportCheck: (report) => void reports.push(report) },
    settings: {
      getGame: () => ({}) as GameSettingsAnswer,
      updateGame: (changes) => {
        saved.push(changes);
        return { success: true };
      },
    },
  };
  const { page } = await openConsolePage(core, { name: 'bingo-calls', width: 322, height: 346 });
  // Several rows have a button with the same name, and a click on more than one match would throw.
  // Taking the first works through the calls from the top.
  const press = (name: string) => page.getByRole('button', { name }).first().click();
  await page.getByText('Has won already').waitFor();
  await press('Clear & Close');
  // Two and not three: the call that has won already is not counted as one that could be lost.
  await page.getByRole('alertdialog', { name: 'Clear 2 unchecked calls?' }).waitFor();
  await press('Cancel');
  await press('Check Bingo');
  await press('Continue to Full House');
  await page.getByText('Check the other calls first').waitFor();
  // One winning call is still unchecked, so nothing was saved, nothing was cleared and the phone
  // was told of the refusal.
  assert.deepEqual([saved, cleared, reports.at(-1)?.state], [[], 0, 'refused']);
  await press('Check Bingo');
  // Now the only call left is the one that had won before, so the switch goes through.
  await press('Continue to Full House');
  await page.getByText('Pattern switched to Full House').waitFor();
  await press('Check Bingo');
  await page.getByRole('alert').getByText('Won already').waitFor();
  await press('End Check');
  await press('Clear & Close');
  await until(() => cleared === 1, 'the calls to go at one press, as none is left to lose');
});

// Ana has two calls but counts as one player waiting. With Ben there are two; removing call 1
// leaves Ana waiting on call 2, and only removing that one takes her off.
test('a player whose card is taken back goes on waiting with the call on another card', async () => {
  const core: CoreAnswers = {
    digital: {
      ...allWell,
      getBingoCalls: () => [call('1', 'ana'), call('2', 'ana')],
      getBingoCallVerdicts: () => ({}),
    },
    sounds: { list: () => [] },
  };
  const { page, push } = await openConsolePage(core, { name: 'bingo-calls', width: 600, height: 400 });
  await page.getByText('Bingo Calls (1 pending)').waitFor();
  await push('digital.onNewBingoCall', call('3', 'ben'));
  await push('digital.onRemoveBingoCall', '1');
  await page.getByText('Bingo Calls (2 pending)').waitFor();
  await push('digital.onRemoveBingoCall', '2');
  await page.getByText('Bingo Calls (1 pending)').waitFor();
});

// Saving the pattern is rejected here. The check must end all the same, with the overlays hidden,
// and the failure must be told in both places.
test('a pattern that could not be switched at the end of a check is told, here and on the phone', async () => {
  const told: string[] = [];
  const reports: RemoteCheckReport[] = [];
  const { page } = await openConsolePage(
    {
      digital: { ...allWell, getBingoCalls: () => [call('1', 'ana')], getBingoCallVerdicts: () => ({}) },
      game: {
        checkBingo: () => ({
          success: true,
          isWin: true,
          cardNumber: 4,
          cards: [],
          resultAudioFile: null,
          unseen: true,
        }),
        sendToWindow: (channel) => void told.push(channel),
      },
      sounds: { list: () => [] },
      remote: { reportCheck: (report) => void reports.push(report) },
      settings: { updateGame: () => Promise.reject(new Error('database is locked')) },
    },
    { name: 'bingo-calls', width: 600, height: 400 },
  );
  await page.getByRole('button', { name: 'Check Bingo' }).click();
  await page.getByText('Card #4 has bingo. End the check to continue.').waitFor();
  await page.getByRole('button', { name: 'Continue to Full House' }).click();
  await page.getByText('The pattern was not switched').waitFor();
  // The report may follow the text on the page a little later, so it is waited for and not read at
  // once.
  await until(() => reports.at(-1)?.state === 'refused', 'word on the phone');
  assert.deepEqual(told, ['hide-overlay-video', 'hide-card-overlay']);
});

// Follows three requests to three outcomes: Ana is accepted, Cem's was already answered and Ben's
// fails. The first two leave the queue and Ben's stays. The second half removes a player who has
// won.
test('a queue of requests is answered with one button; one that cannot be answered stays', async () => {
  const approved: string[] = [];
  const outcomes: Record<string, JoinAnswer> = {
    ben: { error: 'Not enough cards' },
    cem: { error: 'That request has already been answered.' },
  };
  const players: AcceptedPlayer[] = [
    { playerId: 'dee', name: 'Dee', cards: [3], hasPass: false, hasBingoCall: false, hasWin: true },
  ];
  const { page, push } = await openConsolePage(
    {
      digital: {
        ...allWell,
        getPendingPlayers: () => ['ana', 'ben', 'cem'].map((name) => ({ playerId: name, name, cards: 2 })),
        getPlayerStats: () => ({ accepted: approved.length, denied: 0, totalCards: 0 }),
        getPlayers: () => players,
        approvePlayer: ({ playerId }) => {
          // Noted before the outcome is known, so the accepted total counts every attempt, Cem's
          // included. That is why the page reads "Accepted: 2" after two presses.
          approved.push(playerId);
          return outcomes[playerId] ?? { success: true };
        },
        removePlayer: () => {
          players.pop();
          return { success: true };
        },
      },
    },
    { name: 'requests', width: 600, height: 480 },
  );
  const requests = page.getByRole('list', { name: 'Join Requests' }).getByRole('listitem');
  // Ana is in the first read as well. Whichever comes first, her newer request replaces the older
  // one, so there are three rows and not four.
  await push('digital.onNewPlayerRequest', { playerId: 'ana', name: 'ana', cards: 1 });
  await requests.nth(2).waitFor();
  const accept = page.getByRole('button', { name: /^Accept/ });
  // Rounded down, and compared below with a tolerance of one pixel, so fractions in the layout do
  // not fail the test.
  const height = async () => Math.floor((await accept.first().boundingBox())?.y ?? 0);
  const place = await height();
  await page.getByRole('button', { name: 'Accept cem' }).click();
  await page.getByRole('button', { name: 'Accept ana' }).click();
  await page.getByText('Accepted: 2').waitFor();
  assert.ok(Math.abs((await height()) - place) <= 1, 'the next request stands where the last one was');
  await page.getByRole('button', { name: 'Accept ben' }).click();
  await page.getByText('Not enough cards').waitFor();
  assert.equal(await requests.count(), 1);

  await page.getByRole('button', { name: 'Manage' }).click();
  assert.equal(await page.getByRole('button', { name: 'Take card 3 back' }).count(), 0, 'a player keeps one card');
  await page.getByRole('button', { name: 'Remove player' }).click();
  await page.getByText('except the one they won on, which is set aside for the rest of the game.').waitFor();
  await page.getByRole('button', { name: 'Remove', exact: true }).click();
  await page.getByText('Nobody has been accepted yet.').waitFor();
});

// A press takes card 1 back, and a second press at the same point must hit nothing, since the
// empty place is held while the pointer is there.
test('no other card can be taken back by a second press in the same place', async () => {
  const ana = { playerId: 'ana', name: 'Ana', cards: [1, 2, 3], hasPass: false, hasBingoCall: false, hasWin: false };
  const { page } = await openConsolePage(
    {
      digital: {
        ...allWell,
        getPendingPlayers: () => [],
        getPlayerStats: () => ({ accepted: 1, denied: 0, totalCards: ana.cards.length }),
        getPlayers: () => [ana],
        // The default covers a change that only adds cards. A new array is made each time, so the
        // next read of the players gives the shorter list.
        changePlayerCards: ({ remove = [] }) => {
          ana.cards = ana.cards.filter((card) => !remove.includes(card));
          return { success: true, cards: ana.cards, added: [], released: remove };
        },
      },
    },
    { name: 'requests', width: 600, height: 480 },
  );
  await page.getByRole('button', { name: 'Manage' }).click();
  const place = await page.getByRole('button', { name: 'Take card 1 back' }).boundingBox();
  assert.ok(place);
  // Clicks a point on the screen and not a button, as a locator would look for the button again
  // and miss what lies under the pointer.
  const press = () => page.mouse.click(place.x + place.width / 2, place.y + place.height / 2);
  await press();
  await page.getByText('2 cards', { exact: true }).waitFor();
  await press();
  // Leaving the row lets go of the empty place, so card 2 can move up.
  await page.mouse.move(0, 0);
  await page.getByText('Card 2').waitFor();
  assert.deepEqual(ana.cards, [2, 3]);
  const next = await page.getByRole('button', { name: 'Take card 2 back' }).boundingBox();
  assert.equal(next?.x, place.x, 'the gap closes once the pointer has gone');
});

// Goes through the screen's states in turn: no game yet, a game, new colours, and last a claim
// page in place of the game.
test('the join screen invites the room with the code and the colours of the host', async () => {
  // One colour is stored without its # and one with it, as both forms must work. A logo of only a
  // space counts as no logo, so no file address is asked for.
  const settings = { background_color: '102030', playlist_color: '#ffcc00', text_color: '', logo_image: ' ' };
  const drawn: string[] = [];
  const { page, push } = await openConsolePage(
    {
      settings: { getGame: () => settings as GameSettingsAnswer },
      system: {
        getQRDataURL: (text) => {
          drawn.push(text);
          return 'data:,';
        },
      },
    },
    { name: 'digital-broadcast' },
  );
  await page.getByText('Game Code: ----').waitFor();
  const joinUrl = 'https://relay.example/digital?code=K7QM';
  await push('digital.onGameData', {
    url: '',
    code: 'K7QM',
    joinUrl,
    playlistName: '<i>80s</i>',
    passesEnabled: false,
  });
  await page.getByRole('heading', { name: '<i>80s</i>' }).waitFor();
  await page.getByText('Game Code: K7QM').waitFor();
  // The join address of the game is used as it is, and the code is drawn once.
  assert.deepEqual(drawn, [joinUrl]);
  const screen = page.locator('main');
  const background = () => screen.evaluate((element) => element.style.background);
  // 102030 read as hex: 10 is 16, 20 is 32 and 30 is 48.
  assert.equal(await background(), 'rgb(16, 32, 48)');
  settings.background_color = '#000001';
  await push('settings.onGameSettingsUpdated');
  // The look is read again in the background after the event, so the new style is waited for.
  await page.locator('main[style*="rgb(0, 0, 1)"]').waitFor();
  await push('players.onClaimPageData', { url: 'https://pass.example/claim', qrDataUrl: null });
  await page.getByText('Get Your Player Pass').waitFor();
  assert.equal(await page.getByText('Game Code:').count(), 0);
});
