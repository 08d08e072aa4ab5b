import { createStore } from 'zustand/vanilla';

export type UiTheme = 'dark' | 'light';

const STORAGE_KEY = 'ui_theme';

/** The console's look: dark for the bar, light for the office. */
export const uiThemeStore = createStore<{ readonly theme: UiTheme }>(() => ({ theme: 'dark' }));

const apply = (theme: UiTheme) => {
  uiThemeStore.setState({ theme });
  const { classList } = document.documentElement;
  classList.toggle('light', theme === 'light');
  classList.toggle('dark', theme === 'dark');
};

export const setTheme = (theme: UiTheme) => {
  apply(theme);
  try {
    localStorage.setItem(STORAGE_KEY, theme);
  } catch {
    // The look then lasts until the page closes.
  }
};

const storedTheme = () => {
  try {
    return localStorage.getItem(STORAGE_KEY);
  } catch {
    return null;
  }
};

export const initTheme = () => apply(storedTheme() === 'light' ? 'light' : 'dark');
