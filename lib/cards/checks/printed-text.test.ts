/*
 * Checks which texts a deck is said to print and which Hebrew titles are reported. One small deck
 * goes through printedCardText under changed settings; plain items go straight to
 * wordOrderProblems.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { SEED_ROW } from '../card-settings-defaults.ts';
import { printedCardText, wordOrderProblems } from './printed-text.ts';

const settings = { ...SEED_ROW, id: 1, header_text: 'Every Friday' };
const song = (id: string, artist: string | null, title: string) => ({ id, artist, title });
const free = song('__free__', '', '★');
/**
 * Two cards of one row each, with song 1 on both: it must be listed once.
 */
const grids = [[[song('1', 'Нюша', 'Выше'), free]], [[song('1', 'Нюша', 'Выше'), song('2', null, 'Solo')]]];

test('a deck prints each song once, by the display option', () => {
  const printed = (change: object, upper = {}) =>
    printedCardText(grids, { ...settings, ...change }, 'Party', upper).map(({ label, text }) => [label, text]);
  const head = [
    ['Playlist name', 'Party'],
    ['Header text', 'Every Friday'],
  ];
  // A null artist still gives an item, with empty text.
  assert.deepEqual(printed({}), [
    ...head,
    ['Нюша – Выше', 'Нюша'],
    ['Нюша – Выше', 'Выше'],
    ['Solo', ''],
    ['Solo', 'Solo'],
  ]);
  // An empty header text gives no item, and a song without an artist falls back to its title.
  assert.deepEqual(printed({ display_option: 'Artist Only', header_text: '' }), [
    head[0],
    ['Нюша – Выше', 'Нюша'],
    ['Solo', 'Solo'],
  ]);
  assert.deepEqual(printed({ display_option: 'Title Only' }, { title: true }).slice(2), [
    ['Нюша – Выше', 'ВЫШЕ'],
    ['Solo', 'SOLO'],
  ]);
});

test('Hebrew titles of several words are named', () => {
  const item = (text: string) => ({ label: text, text, font: 'Helvetica' });
  const reversed = ['שיר השירים', 'שיר, השירים'];
  const fine = ['שיר', 'שיר Song', 'Song of Songs'];
  // Punctuation between Hebrew words counts like a space; repeated labels come out once, in first
  // order.
  assert.deepEqual(wordOrderProblems([...reversed, ...fine, ...reversed].map(item)), reversed);
});
