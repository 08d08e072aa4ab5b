/** Keeps what is pressed where the thumb is, though calls and verdicts come and go above it. */

/** How long after a press the thumb counts as still there. */
const LINGERS_MS = 1500;
/** A tap that comes so soon was meant for what stood there before. */
const SETTLES_MS = 350;

let pressed: Element | null = null;
let pressedAt = 0;

export const followThumb = () =>
  document.addEventListener('pointerdown', ({ target }) => {
    pressed = (target as Element).closest('button');
    pressedAt = performance.now();
  });

const topOf = (element: Element) => element.getClientRects()[0]?.top;
const topsOfButtons = () =>
  new Map([...document.querySelectorAll('main button')].map((button) => [button, topOf(button)]));

const settle = (button: Element) => {
  button.classList.add('settling');
  setTimeout(() => button.classList.remove('settling'), SETTLES_MS);
};

export const keepUnderThumb = (draw: () => void) => {
  const before = topsOfButtons();
  draw();
  if (pressed && performance.now() - pressedAt < LINGERS_MS) {
    const was = before.get(pressed);
    const is = topOf(pressed);
    if (was !== undefined && is !== undefined) scrollBy(0, is - was);
  }
  for (const [button, top] of topsOfButtons()) if (top !== before.get(button)) settle(button);
};
