type Cell = string | number | null | undefined;

const quoted = (cell: Cell) => `"${String(cell ?? '').replaceAll('"', '""')}"`;

/** A table as the exports write it: the columns' names, then a line a record, every value in quotes. */
export const csvText = <Column extends string>(
  columns: readonly Column[],
  records: readonly { readonly [Name in Column]?: Cell }[],
): string =>
  [columns.join(','), ...records.map((record) => columns.map((column) => quoted(record[column])).join(','))].join('\n');

/** A name for a CSV. Names are typed by players and come with imports, and a spreadsheet runs a text that begins like a formula. */
export const nameCell = (name: string): string => (/^[=+\-@]/.test(name) ? `'${name}` : name);
