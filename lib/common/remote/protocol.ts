/** What the host's phone and the laptop say to each other, as events of one Socket.IO connection. */
import type { RemoteCommand } from './commands.ts';
import type { RemoteSnapshot } from './snapshot.ts';
import type { RemoteStatus } from './status.ts';

/** Signs the connection in, and that one alone. */
export interface SignIn {
  /** As typed. */
  pin?: string;
  /** Given by the laptop for the right PIN, and good for as long as this run of the remote. */
  pass?: string;
  /** The run of the remote that the page belongs to. */
  session?: string;
}

export type SignInAnswer =
  | { success: true; pass: string }
  /** The page belongs to an earlier run. */
  | { success: false; stale: true }
  | {
      success: false;
      stale?: undefined;
      /** Too many wrong PINs came in a short time; later the right one works again. */
      locked: boolean;
      /** Too many came in all; only a new run of the remote helps. */
      closed: boolean;
    };

export interface FromPhone {
  authenticate: (signIn: SignIn) => void;
  /** `heard` is called once the press has arrived: one that the connection took along is told to the host. */
  command: (command: RemoteCommand, heard?: () => void) => void;
  /** The page has slept, and wants the whole picture again. */
  refresh: () => void;
}

export interface FromLaptop {
  'auth-result': (answer: SignInAnswer) => void;
  status: (status: RemoteStatus) => void;
  bingo: (snapshot: RemoteSnapshot) => void;
  /** A sentence for the host. */
  notice: (notice: { message: string }) => void;
}
