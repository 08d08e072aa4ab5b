/*
 * Canvas helpers that fill and outline boxes and place pictures in them. Fill, outline and clip
 * share one path builder, so they agree on where a box's edge lies. Pictures go through the clip,
 * which puts the drawing state back afterwards, while fill and outline leave their colours set on
 * the surface.
 */
import { fitPictureBox } from './pictures.ts';

export type Surface = CanvasRenderingContext2D;

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

export const inset = ({ x, y, width, height }: Box, across: number, down = across): Box => ({
  x: x + across,
  y: y + down,
  width: width - 2 * across,
  height: height - 2 * down,
});

/** Corners are per cent of the box: 50 makes an ellipse of it. */
const trace = (surface: Surface, { x, y, width, height }: Box, corners: number) => {
  surface.beginPath();
  surface.roundRect(x, y, width, height, { x: (width * corners) / 100, y: (height * corners) / 100 });
};

export const fillBox = (surface: Surface, box: Box, colour: string, opacity = 1, corners = 0) => {
  surface.globalAlpha = opacity;
  surface.fillStyle = colour;
  trace(surface, box, corners);
  surface.fill();
  surface.globalAlpha = 1;
};

export const outlineBox = (surface: Surface, box: Box, colour: string, width: number, corners = 0) => {
  // Written as a negation so that NaN is turned away too. A canvas ignores a line width of zero
  // and would stroke with the previous one.
  if (!(width > 0 && box.width > 0 && box.height > 0)) return;
  surface.strokeStyle = colour;
  surface.lineWidth = width;
  trace(surface, box, corners);
  surface.stroke();
};

export const clipTo = (surface: Surface, box: Box, draw: () => void) => {
  surface.save();
  trace(surface, box, 0);
  surface.clip();
  draw();
  surface.restore();
};

export const drawPicture = (
  surface: Surface,
  picture: HTMLImageElement | null,
  box: Box,
  { opacity, fit }: { opacity: number; fit: 'cover' | 'contain' },
) => {
  const place = picture && fitPictureBox(picture, box, fit);
  if (!place) return;
  clipTo(surface, box, () => {
    // Set inside the clip, so its restore takes the opacity back as well.
    surface.globalAlpha = opacity;
    surface.drawImage(picture, box.x + place.x, box.y + place.y, place.width, place.height);
  });
};
