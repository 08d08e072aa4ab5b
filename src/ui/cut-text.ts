/** Every way the styles cut a text that is longer than its place. */
const places = '.truncate, .text-ellipsis, [class*="line-clamp-"]';

/** The width is that of the letters: what leaves its place to the left, as Arabic does, counts as no overflow. */
export const isCut = (place: HTMLElement) => {
  const letters = document.createRange();
  letters.selectNodeContents(place);
  return (
    Math.floor(letters.getBoundingClientRect().width) > place.clientWidth || place.scrollHeight > place.clientHeight
  );
};

/** A text that had to be cut shows whole beside the pointer. */
addEventListener('pointerover', ({ target }) => {
  const place = target instanceof Element && target.closest<HTMLElement>(places);
  if (!place) return;
  if (isCut(place)) place.title = place.textContent;
  else place.removeAttribute('title');
});
