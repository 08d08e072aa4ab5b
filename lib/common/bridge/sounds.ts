import type { NewSoundEffect, SoundEffect } from '../sounds/sounds.ts';
import { as, request } from './define.ts';

/** Sound effects. */
export const sounds = {
  list: request('get-sound-effects', as<() => SoundEffect[]>()),
  get: request('get-sound-effect', as<(id: string) => SoundEffect | undefined>()),
  add: request('add-sound-effect', as<(sound: NewSoundEffect) => void>()),
  update: request('update-sound-effect', as<(sound: NewSoundEffect & { id: string }) => void>()),
  delete: request('delete-sound-effect', as<(id: string) => void>()),
};
