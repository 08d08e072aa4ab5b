export { About } from './about.tsx';
export { PreEventPromo } from './pre-event-promo.tsx';
export { Profile } from './profile.tsx';
export { Settings } from './settings.tsx';
export { SoundEffects } from './sound-effects.tsx';
