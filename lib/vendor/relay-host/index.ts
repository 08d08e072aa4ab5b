/** The host's side of the game relay. */
export { createRelayHost, type GameGone, type RelayHost, type RelayHostOptions } from './host.ts';
export type { GameMeta, LastEvent, RelayedAnswer, RelayedRequest } from './messages.ts';
export type { Picture, PictureSlot } from './pictures.ts';
export { notFound, proxyTo } from './proxy.ts';
