/*
 * Types a connection that carries both the host's and the relay's messages.
 */
import type { Socket } from 'socket.io-client';
import type { HostEvents, PhoneEvents } from '../../../lib/common/phone-game/protocol.ts';
import type { PhoneToRelay, RelayToPhone } from '../../../lib/common/phone-game/relay-events.ts';

/**
 * Events heard come first, events sent second.
 */
export type PageSocket = Socket<HostEvents & RelayToPhone, PhoneEvents & PhoneToRelay>;
