export { init } from './phone-logo.ts';
