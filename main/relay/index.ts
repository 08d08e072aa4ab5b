export { init } from './phone-logo.ts';
export { selectedTransport } from './transport.ts';
