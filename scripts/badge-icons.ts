import { createRequire } from 'node:module';
import { BADGE_ICONS } from '../lib/common/competitions/badge-art.ts';

/** Not imported: their types would bring those of a browser to code that runs without one. */
const packages = createRequire(import.meta.url);
const { createElement } = packages('react');
const { renderToStaticMarkup } = packages('react-dom/server');
const icons = packages('lucide-react');

/** What the console draws for the icon: each element by its name, with its attributes. */
const shapesOf = (icon: string) => {
  const drawn: string = renderToStaticMarkup(createElement(icons[icon]));
  const [, ...elements] = drawn.matchAll(/<(\w+)([^>]*)>/g);
  return elements.map(([, name, attributes = '']) => [
    name,
    Object.fromEntries([...attributes.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, value]) => [key, value])),
  ]);
};

/** The script by which the Pass page draws badges as the console does. */
export const badgeIconScript = (): string =>
  `window.BADGE_ICON_PATHS = ${JSON.stringify(Object.fromEntries(BADGE_ICONS.map((icon) => [icon, shapesOf(icon)])))};\n`;
