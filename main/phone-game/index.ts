export { registerPhoneGame } from './no-game.ts';
