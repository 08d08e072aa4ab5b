import type { PassClaimed } from '../../lib/common/claims/answers.ts';
import { ask } from '../shared/ask.ts';
import { find } from '../shared/find.ts';
import { say, UNREACHABLE } from '../shared/message.ts';
import { knownDeviceId } from '../shared/storage/device.ts';

const field = (id: string) => find<HTMLInputElement>(id);
const submit = find<HTMLButtonElement>('submit');

/** A player who has begun to type is not taken elsewhere. */
export const formIsTouched = () => ['name', 'email', 'code'].some((id) => field(id).value !== '');

/** Settles once the player begins to type. */
export const typing = () => new Promise((begun) => find('form').addEventListener('input', begun, { once: true }));

const send = async (created: (pass: PassClaimed) => void) => {
  submit.disabled = true;
  say('');
  try {
    const { ok, body } = await ask<PassClaimed>('/api/claim', {
      name: field('name').value,
      email: field('email').value,
      code: field('code').value,
      consent: field('consent').checked,
      deviceId: knownDeviceId(),
    });
    if (ok && body.success && body.code) {
      created(body as PassClaimed);
      return;
    }
    say(body.message || 'Something went wrong. Ask the host for help.');
  } catch {
    say(UNREACHABLE);
  }
  submit.disabled = false;
};

/** The browser has checked the fields by the time the form is sent. */
export const watchForm = (created: (pass: PassClaimed) => void) =>
  find('form').addEventListener('submit', (event) => {
    event.preventDefault();
    send(created);
  });
