/**
 * For things that take a while to show and can overtake each other: each takes a turn, and once it is ready it asks whether
 * that is still the last one taken. Whatever takes the thing off the screen again takes a turn as well.
 */
export const turns = () => {
  let last = 0;
  return (): (() => boolean) => {
    const own = ++last;
    return () => own === last;
  };
};
