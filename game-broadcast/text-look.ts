interface TextLook {
  /** Colours are six hex digits; anything else changes nothing. */
  color: string;
  background: string;
  /** Per cent. */
  opacity: number;
  size: number;
}

/** A length in pixels of a window 1920 wide. It grows and shrinks with the window. */
export const scaled = (pixels: number): string => `calc(${pixels} * var(--px))`;

export const applyLook = ({ style }: HTMLElement, { color, background, opacity, size }: TextLook) => {
  const alpha = Math.round(Math.min(opacity, 100) * 2.55);
  style.color = `#${color}`;
  style.backgroundColor = `#${background}`;
  style.setProperty('--solid-background', style.backgroundColor);
  style.backgroundColor = `#${background}${alpha.toString(16).padStart(2, '0')}`;
  style.fontSize = scaled(size);
};

/** Puts a bar on the top or the bottom edge; any other word leaves it where it is. */
export const placeOnEdge = (bar: HTMLElement, edge: string) => {
  const wanted = edge.toLowerCase();
  if (wanted === 'top' || wanted === 'bottom') bar.dataset.edge = wanted;
};
