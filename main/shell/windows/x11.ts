/*
 * Calls Xlib through koffi to find a window by its process and to change its stacking, taskbar
 * entry and background. One display connection and its root window are opened on load and shared
 * by every call. Reads go through `property`; window states are asked of the window manager
 * through `addState`. The methods that change something end with a flush, because Xlib may
 * otherwise hold the requests in its buffer.
 */
import koffi from 'koffi';
import type { WindowSystem } from './arrange.ts';

const library = koffi.load('libX11.so.6');
const XOpenDisplay = library.func('void *XOpenDisplay(const char *name)');
const XDefaultRootWindow = library.func('ulong XDefaultRootWindow(void *display)');
const XInternAtom = library.func('ulong XInternAtom(void *display, const char *name, int onlyIfExists)');
const XFlush = library.func('int XFlush(void *display)');
const XFree = library.func('int XFree(void *data)');
const XSendEvent = library.func('int XSendEvent(void *display, ulong window, int propagate, long mask, void *event)');
const XSetTransientForHint = library.func('int XSetTransientForHint(void *display, ulong window, ulong parent)');
const XSetWindowBackground = library.func('int XSetWindowBackground(void *display, ulong window, ulong pixel)');
const XSetErrorHandler = library.func('void *XSetErrorHandler(void *handler)');
const XGetWindowProperty = library.func(
  `int XGetWindowProperty(void *display, ulong window, ulong property, long offset, long length, int remove, ulong type,
    _Out_ ulong *actualType, _Out_ int *format, _Out_ ulong *count, _Out_ ulong *left, _Out_ void **value)`,
);

/**
 * A null name means the server named by DISPLAY. If it cannot be reached, `display` and `root` are
 * both null and `find` answers undefined.
 */
const display = XOpenDisplay(null);
const root = display && XDefaultRootWindow(display);
const atom = (name: string): number => Number(XInternAtom(display, name, 0));

// Xlib's own answer to an error, such as a window that has just closed, is to end the process.
const ignoreError = koffi.proto('int IgnoreXError(void *display, void *event)');
// Xlib keeps this pointer beyond the call, so the function has to be registered to stay callable.
XSetErrorHandler(koffi.register(() => 0, koffi.pointer(ignoreError)));

const ANY_TYPE = 0;

/** A property's values: numbers for a list of windows or numbers, bytes for a text. */
const property = (window: number, name: string, kind: 'ulong' | 'uint8'): number[] => {
  const [type, format, count, left, value] = [[0], [0], [0], [0], [null]];
  // Offset and length count in 32-bit units: at most 16,384 bytes of a text or 4,096 numbers are
  // read.
  XGetWindowProperty(display, window, atom(name), 0, 4096, 0, ANY_TYPE, type, format, count, left, value);
  if (!value[0]) return [];
  const values = koffi.decode(value[0], koffi.array(kind, Number(count[0])));
  // Xlib allocated the value and leaves freeing it to the caller, which has to wait until the
  // decode has read it.
  XFree(value[0]);
  return Array.from(values as Iterable<number | bigint>, Number);
};

const titleOf = (window: number) => Buffer.from(property(window, '_NET_WM_NAME', 'uint8')).toString();

const CLIENT_MESSAGE = 33;
const TO_WINDOW_MANAGER = 0x18_00_00;
const ADD = 1;
const FROM_APPLICATION = 1;

/** Asks the window manager to add a state to a window that it shows already. */
const addState = (window: number, ...states: string[]) => {
  // An XEvent as 64-bit Linux lays it out: type at 0, window at 32, message type at 40, format at
  // 48, data from 56.
  const event = Buffer.alloc(192);
  event.writeInt32LE(CLIENT_MESSAGE, 0);
  event.writeBigUInt64LE(BigInt(window), 32);
  event.writeBigUInt64LE(BigInt(atom('_NET_WM_STATE')), 40);
  event.writeInt32LE(32, 48);
  // With one state the second stays 0, which means none: the data is then 1, the atom, 0, 1 at
  // bytes 56, 64, 72 and 80.
  const [first = 0, second = 0] = states.map(atom);
  for (const [index, value] of [ADD, first, second, FROM_APPLICATION].entries()) {
    event.writeBigInt64LE(BigInt(value), 56 + 8 * index);
  }
  XSendEvent(display, root, 0, TO_WINDOW_MANAGER, event);
};

export const x11: WindowSystem = {
  find: (processId, title) =>
    display
      ? property(root, '_NET_CLIENT_LIST', 'ulong').find(
          (window) =>
            property(window, '_NET_WM_PID', 'ulong')[0] === processId &&
            (title === undefined || titleOf(window) === title),
        )
      : undefined,

  stayAbove(window, parent, modal) {
    XSetTransientForHint(display, window, parent);
    if (modal) addState(Number(window), '_NET_WM_STATE_MODAL');
    XFlush(display);
  },

  leaveTaskbar(window) {
    addState(Number(window), '_NET_WM_STATE_SKIP_TASKBAR', '_NET_WM_STATE_SKIP_PAGER');
    XFlush(display);
  },

  setBackground(window, colour) {
    // '#102030' becomes 0xff102030; the ff fills the top byte, which is alpha where a window has
    // 32-bit colour.
    XSetWindowBackground(display, window, Number.parseInt(`ff${colour.slice(1)}`, 16));
    XFlush(display);
  },

  // For a closed window the error is swallowed and the list comes back empty. A window without a
  // process id also counts as gone.
  isThere: (window) => property(Number(window), '_NET_WM_PID', 'ulong').length > 0,
};
