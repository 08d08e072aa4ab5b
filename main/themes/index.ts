export { init } from './tables.ts';
