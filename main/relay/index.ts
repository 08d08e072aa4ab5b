export { init } from './phone-logo.ts';
export { type RelayGame, type RelayGameOwner, startRelayGame, withRelayCode } from './relay-game.ts';
export { selectedTransport } from './transport.ts';
