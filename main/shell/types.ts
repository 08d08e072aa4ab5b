import type { EventEmitter } from 'node:events';
import type { PushTarget } from './channels.ts';

export interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A screen of the machine. `id` is a number that stays the same after a restart. */
export interface Display {
  id: number;
  /** The system's own name for it; empty when it gives none. */
  label: string;
  internal: boolean;
  primary: boolean;
  bounds: Rectangle;
  workArea: Rectangle;
}

export interface WindowOptions {
  /** The `file:` address of the page. */
  url: string;
  /** Which `coreAPI` the page finds. */
  bridge: 'console' | 'legacy' | 'none';
  /** Where the window stands while it is neither maximised nor full screen; the system's choice when absent. */
  bounds?: Partial<Rectangle>;
  state?: 'normal' | 'maximized' | 'fullscreen';
  /** Stays above this window for as long as both live. */
  parent?: AppWindow | null;
  /** The parent takes no input while this window is open. */
  modal?: boolean;
  /** Kept out of sight, as far as the system allows, until `show`. */
  hidden?: boolean;
  /** Painted before the page is, so that nothing light flashes on a projector: "#rrggbb". */
  background?: string;
  /** Left out of the taskbar. */
  bare?: boolean;
}

export interface WindowEvents {
  /** The main frame starts to load a page (frames inside it do not count). */
  loading: [];
  loaded: [];
  'load-failed': [reason: string];
  /** The first frame of a page was painted. */
  painted: [];
  /** The page's process is gone. The page is loaded again, unless the window closes. */
  crashed: [];
  closed: [];
  'entered-full-screen': [];
  'left-full-screen': [];
}

export interface AppWindow extends PushTarget, EventEmitter<WindowEvents> {
  readonly id: string;
  readonly isLoading: boolean;
  readonly visible: boolean;
  /** Where it stands; while it is minimised, where it will stand again. */
  bounds(): Promise<Rectangle>;
  setBounds(bounds: Partial<Rectangle>): Promise<void>;
  state(): Promise<'normal' | 'minimized' | 'maximized' | 'fullscreen'>;
  setState(state: 'normal' | 'maximized' | 'fullscreen'): Promise<void>;
  /** Reveals a hidden window; without focus the keyboard stays where it is. */
  show(options?: { focus?: boolean }): Promise<void>;
  /** Brings the window to the front and gives it the keyboard. */
  focus(): Promise<void>;
  close(): Promise<void>;
}

export interface MessageBox {
  type?: 'info' | 'warning' | 'error' | 'question';
  title?: string;
  message: string;
  detail?: string;
  /** From first to last; the answer is the index of the one pressed. */
  buttons: readonly string[];
  defaultId?: number;
  /** The answer when the box is closed without a press. */
  cancelId?: number;
}

export interface FileFilter {
  name: string;
  /** Without the point; "*" for every file. */
  extensions: readonly string[];
}

export interface OpenChooser {
  title: string;
  /** The folder it starts in; where the host was last with such files when absent. */
  defaultPath?: string;
  filters?: readonly FileFilter[];
  /** A folder instead of a file. */
  folder?: boolean;
  multiple?: boolean;
}

export interface SaveChooser {
  title: string;
  /** The name that is proposed, or a whole path. */
  defaultPath?: string;
  filters?: readonly FileFilter[];
}
