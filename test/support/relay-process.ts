/** The sandbox relay in a process of its own: tells its address, then answers every message with a ticket for that host. */
import { startRelay } from '../../sandbox/relay/index.ts';

const relay = await startRelay();
process.on('message', (machine: string) => process.send?.(relay.issueTicket({ account: machine, machine })));
process.once('disconnect', () => process.exit());
process.send?.(relay.url);
