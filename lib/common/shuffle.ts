/** Puts `count` items, each as likely as any other, to the front of the list in a fresh random order and answers with them. */
export const draw = <Item>(items: Item[], count: number): Item[] => {
  for (let place = 0; place < count; place += 1) {
    const picked = place + Math.floor(Math.random() * (items.length - place));
    [items[place], items[picked]] = [items[picked] as Item, items[place] as Item];
  }
  return items.slice(0, count);
};

/** The items in another order, every one equally likely. */
export const shuffled = <Item>(items: readonly Item[]): Item[] => draw([...items], items.length);
