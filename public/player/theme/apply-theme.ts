/*
 * Puts a theme on the page as custom properties of the root element, hands its pictures on to be
 * loaded and refits the card text only when something that titles are fitted by has changed.
 */
import { forgetTitleFits, scheduleFitCardText } from '../cards/fit-text.ts';
import { look } from './look.ts';
import { showThemeImage, showThemeLogo } from './pictures.ts';
import { THEME_VARIABLES, themeVariables } from './theme-variables.ts';

/** What the size of a title depends on. */
const FITTED_BY = [
  ...['title-font', 'title-weight', 'title-transform', 'title-size-g3', 'title-size-g4', 'title-size-g5'],
  ...['grid-width', 'header-size', 'header-font', 'header-weight'],
].map((name) => `--tb-${name}`);

/**
 * No real key is empty, since each begins with the fit mode, so the first theme always leads to a
 * fit.
 */
let fittedFor = '';

/** The whole theme, every time: a host that sends none has taken it away. */
export const applyTheme = (theme: unknown) => {
  const { vars, image, cardImage, logo, fitMode, layout } = themeVariables(theme);
  const root = document.documentElement;
  for (const name of THEME_VARIABLES) {
    const value = vars.get(name);
    if (value) root.style.setProperty(name, value);
    else root.style.removeProperty(name);
  }
  root.toggleAttribute('data-tb-themed', vars.has('--tb-box-bg'));
  showThemeImage('page', image);
  showThemeImage('card', cardImage);
  showThemeLogo(logo);
  // Changed in place and before the fit is scheduled, so importers of `look` see the new values.
  Object.assign(look, { fitMode, layout });

  const fitKey = [fitMode, ...FITTED_BY.map((name) => vars.get(name) ?? '')].join('|');
  if (fitKey === fittedFor) return;
  fittedFor = fitKey;
  forgetTitleFits();
  scheduleFitCardText();
};
