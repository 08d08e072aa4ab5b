/** The host's side of the game relay. `proxy.ts` stands apart: it does without the Socket.IO client. */
export { createRelayHost, type GameGone, type RelayHost, type RelayHostOptions } from './host.ts';
export type { GameMeta, LastEvent, RelayedAnswer, RelayedRequest } from './messages.ts';
export type { Picture, PictureSlot } from './pictures.ts';
