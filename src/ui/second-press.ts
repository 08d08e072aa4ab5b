/**
 * The second press of a double click is meant for what the first one hit. When that is gone from under the pointer (a row
 * that was deleted, a dialog that closed), what came up in its place is not pressed.
 */
const controlAt = ({ target }: Event) => target instanceof Element && target.closest('button, a, [role="row"]');

let pressed: ReturnType<typeof controlAt> = null;

addEventListener(
  'mousedown',
  (event) => {
    if (event.detail === 1) pressed = controlAt(event);
  },
  true,
);

addEventListener(
  'click',
  (event) => {
    const control = controlAt(event);
    if (event.detail < 2 || control === pressed) return;
    // Whoever goes on pressing means this one: presses at a quick, steady pace all count on from the first.
    pressed = control;
    event.preventDefault();
    event.stopPropagation();
  },
  true,
);
