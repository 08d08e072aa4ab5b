/*
 * Finds and changes top-level windows through user32.dll. A window is looked up by process and
 * title, and the handle that comes back is what the other methods take.
 */
import koffi from 'koffi';
import type { WindowSystem } from './arrange.ts';

const user32 = koffi.load('user32.dll');
koffi.proto('int __stdcall VisitWindow(intptr window, intptr data)');
const EnumWindows = user32.func('int __stdcall EnumWindows(VisitWindow *visit, intptr data)');
const GetWindowThreadProcessId = user32.func(
  'uint32 __stdcall GetWindowThreadProcessId(intptr window, _Out_ uint32 *processId)',
);
const GetWindowTextW = user32.func('int __stdcall GetWindowTextW(intptr window, _Out_ uint16 *text, int length)');
const SetWindowLongPtrW = user32.func('intptr __stdcall SetWindowLongPtrW(intptr window, int index, intptr value)');
const GetWindowLongPtrW = user32.func('intptr __stdcall GetWindowLongPtrW(intptr window, int index)');
const IsWindow = user32.func('int __stdcall IsWindow(intptr window)');

const OWNER = -8;
const EXTENDED_STYLE = -20;
const TOOL_WINDOW = 0x80;

const titleOf = (window: number | bigint) => {
  // Room for 511 characters and the closing zero; a longer title comes back cut and no longer
  // equals the full one in find.
  const text = new Uint16Array(512);
  const length = GetWindowTextW(window, text, text.length);
  return String.fromCharCode(...text.subarray(0, length));
};

export const win32: WindowSystem = {
  find(processId, title) {
    let found: number | bigint | undefined;
    EnumWindows((window: number | bigint) => {
      const owner = [0];
      GetWindowThreadProcessId(window, owner);
      if (owner[0] === processId && titleOf(window) === title) found = window;
      // Zero ends the enumeration at the first match. EnumWindows returns only after the last
      // visit, so found is settled by then.
      return found ? 0 : 1;
    }, 0);
    return found;
  },

  /** An owned window always stands above its owner; the shell keeps input from the owner of a modal one. */
  stayAbove(window, parent) {
    SetWindowLongPtrW(window, OWNER, parent);
  },

  leaveTaskbar(window) {
    // The other style bits are kept: 0x100 becomes 0x180. Number() is there for a value that comes
    // as a bigint, which | cannot mix with a number.
    SetWindowLongPtrW(window, EXTENDED_STYLE, Number(GetWindowLongPtrW(window, EXTENDED_STYLE)) | TOOL_WINDOW);
  },

  isThere: (window) => IsWindow(window) !== 0,
};
