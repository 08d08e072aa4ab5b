import type Protocol from 'devtools-protocol';
import type { Display } from '../types.ts';

/** The system's ids may be longer than a number holds exactly; the part that tells two like screens apart comes last. */
const displayNumber = (id: string): number => {
  const digits = BigInt(id);
  return Number((digits >> 48n) ^ (digits & 0xffffffffffffn));
};

export const displayFrom = (screen: Protocol.Emulation.ScreenInfo): Display => ({
  id: displayNumber(screen.id),
  label: screen.label,
  internal: screen.isInternal,
  primary: screen.isPrimary,
  bounds: { x: screen.left, y: screen.top, width: screen.width, height: screen.height },
  workArea: { x: screen.availLeft, y: screen.availTop, width: screen.availWidth, height: screen.availHeight },
});
