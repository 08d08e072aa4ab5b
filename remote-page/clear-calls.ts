/** Clear & Close takes two taps: every waiting call goes with it. */
import { byId } from './by-id.ts';
import { sendCommand } from './presses.ts';

const ARMED_MS = 3000;

const button = byId<HTMLButtonElement>('clear-calls-btn');
/**
 * The timer's id doubles as the state: undefined means that the next tap only arms the button.
 */
let armed: number | undefined;
let waiting = 0;

const label = () => {
  if (armed === undefined) return 'Clear & Close';
  if (waiting === 0) return 'Tap again to clear and close';
  return `Tap again to clear ${waiting} ${waiting === 1 ? 'call' : 'calls'}`;
};

const draw = () => {
  button.textContent = label();
  button.classList.toggle('armed', armed !== undefined);
};

const disarm = () => {
  clearTimeout(armed);
  armed = undefined;
  draw();
};

/**
 * The count is stored before drawing, so an armed button names the current number of calls. Losing
 * permission also drops a first tap, which then cannot count towards a later clear.
 */
export const drawClear = (calls: number, { allowed }: { allowed: boolean }) => {
  waiting = calls;
  button.disabled = !allowed;
  if (allowed) draw();
  else disarm();
};

export const followClear = () =>
  button.addEventListener('click', () => {
    if (armed === undefined) {
      armed = setTimeout(disarm, ARMED_MS);
      return draw();
    }
    // Stops the timer and resets the label before sending, so another clear needs two new taps.
    disarm();
    sendCommand({ action: 'clear-calls' });
  });
