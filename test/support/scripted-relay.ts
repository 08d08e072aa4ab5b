/** A host of a relay game whose connection the test itself plays, with the clock in its hands. */
import { EventEmitter } from 'node:events';
import { mock } from 'node:test';
import { createRelayHost, type RelayHostOptions } from '../../lib/vendor/relay-host/host.ts';

interface Sent {
  name: string;
  payload: unknown;
  answer(value?: unknown): void;
}

/** Lets everything run that waits for a promise only. */
export const settle = async () => {
  for (let turn = 0; turn < 20; turn += 1) await null;
};

/** In steps, since a timer that is set while the clock moves on counts from where the clock will stop. */
export const pass = async (milliseconds: number) => {
  for (let left = milliseconds; left > 0; left -= 500) {
    mock.timers.tick(Math.min(left, 500));
    await settle();
  }
};

const STATUS = ['online', 'offline', 'lost', 'ended', 'picture-refused', 'pictures-not-sent'] as const;

export const scriptedRelay = (options: Partial<RelayHostOptions> = {}) => {
  const listeners = new EventEmitter();
  let authenticate: (give: (auth: unknown) => void) => void = () => {};
  const socket = {
    connected: false,
    active: true,
    sendBuffer: [],
    on: listeners.on.bind(listeners),
    emit: (name: string, ...values: unknown[]) => {
      const answer = (typeof values.at(-1) === 'function' ? values.pop() : () => {}) as Sent['answer'];
      sent.push({ name, payload: values[0], answer });
    },
    connect: () => {
      socket.active = true;
      attempts += 1;
    },
    disconnect: () => {
      socket.active = false;
      drop('io client disconnect');
    },
  };
  const sent: Sent[] = [];
  const status: unknown[][] = [];
  let attempts = 1;

  const drop = (reason = 'transport close') => {
    if (!socket.connected) return;
    socket.connected = false;
    sent.length = 0;
    socket.active &&= reason !== 'io server disconnect';
    listeners.emit('disconnect', reason);
  };

  const host = createRelayHost({
    url: 'https://relay.example/',
    getTicket: () => 'ticket',
    io: ((_url: string, { auth }: { auth: typeof authenticate }) => {
      authenticate = auth;
      return socket;
    }) as unknown as RelayHostOptions['io'],
    ...options,
  });
  for (const event of STATUS) host.on(event, (...values: unknown[]) => status.push([event, ...values]));

  return {
    host,
    /** What the owner was told. */
    status,
    attempts: () => attempts,
    auth: () => new Promise((give) => authenticate(give)),
    /** Everything the host has said since the last call. */
    heard: () => sent.splice(0),
    /** The names of that, without heartbeats. */
    names: () =>
      sent
        .splice(0)
        .map(({ name }) => name)
        .filter((name) => name !== 'hb'),
    async connects() {
      socket.connected = true;
      listeners.emit('connect');
      await settle();
    },
    async drops(reason?: string) {
      drop(reason);
      await settle();
    },
    async refuses(message: string) {
      socket.active = false;
      listeners.emit('connect_error', new Error(message));
      await settle();
    },
    async says(name: string, ...values: unknown[]) {
      listeners.emit(name, ...values);
      await settle();
    },
    /** Answers the oldest question of that name on this connection. */
    async answers(name: string, value?: unknown) {
      const question = sent.find((message) => message.name === name);
      if (!question) throw new Error(`The host did not ask "${name}"`);
      sent.splice(sent.indexOf(question), 1);
      question.answer(value);
      await settle();
      return question.payload;
    },
  };
};

export type ScriptedRelay = ReturnType<typeof scriptedRelay>;
