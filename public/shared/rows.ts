import { make } from './make.ts';

/** What a round is, a row for each thing that is known of it. */
export const roundRows = (rows: [label: string, value: string | null | undefined][]) =>
  rows.flatMap(([label, value]) => (value ? [make('div', {}, make('dt', {}, label), make('dd', {}, value))] : []));

export const countOfCards = (count: number) => `${count} ${count === 1 ? 'card' : 'cards'}`;
