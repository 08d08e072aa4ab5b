export { PreEventPromo } from './pre-event-promo.tsx';
export { SoundEffects } from './sound-effects.tsx';
