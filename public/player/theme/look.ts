import { type PhoneTheme, themeVariables } from './theme-variables.ts';

/** What of the theme in force the cards are laid out by. */
export const look: Pick<PhoneTheme, 'fitMode' | 'layout'> = themeVariables(null);
