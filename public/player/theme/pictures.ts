/**
 * The theme's pictures, fetched out of sight from the relay and shown once they are there. The host names a picture to phones
 * as it sends it, so it may land after its name: the page asks again by itself.
 */
import { logoOf } from '../address/address-bar.ts';
import { logo } from '../elements.ts';
import { state } from '../state.ts';

const PICTURE_RETRY_MS = [2000, 5000, 15_000, 30_000];

interface ThemePicture {
  /** Addresses; empty for none. */
  wanted: string;
  shown: string;
  loading: string;
  tries: number;
  timer: ReturnType<typeof setTimeout> | undefined;
}

const nothingYet = (): ThemePicture => ({ wanted: '', shown: '', loading: '', tries: 0, timer: undefined });

const themePictures = { page: nothingYet(), card: nothingYet(), logo: nothingYet() };
const BACKDROPS = {
  page: { route: '/background', property: '--tb-page-image' },
  card: { route: '/card-background', property: '--tb-card-image' },
};

const fetchThemePicture = (picture: ThemePicture, url: string, show: (url: string) => void) => {
  clearTimeout(picture.timer);
  if (url !== picture.wanted) picture.tries = 0;
  picture.wanted = url;
  if (!url || url === picture.shown) {
    picture.loading = '';
    return;
  }
  if (url === picture.loading) return;

  picture.loading = url;
  const loader = new Image();
  loader.onload = () => {
    if (picture.loading !== url) return;
    picture.loading = '';
    picture.tries = 0;
    picture.shown = url;
    show(url);
  };
  loader.onerror = () => {
    if (picture.loading !== url) return;
    picture.loading = '';
    const wait = PICTURE_RETRY_MS[picture.tries];
    if (wait === undefined) return;
    picture.tries += 1;
    picture.timer = setTimeout(() => {
      if (picture.wanted === url && !picture.loading) fetchThemePicture(picture, url, show);
    }, wait);
  };
  loader.src = url;
};

export const showThemeImage = (which: keyof typeof BACKDROPS, version: string) => {
  const { route, property } = BACKDROPS[which];
  const { style } = document.documentElement;
  const picture = themePictures[which];
  const game = encodeURIComponent(state.gameCode ?? '');
  const url = version && game && `${route}?code=${game}&v=${encodeURIComponent(version)}`;
  if (url !== picture.shown) {
    // What is on screen is no longer the theme's.
    style.removeProperty(property);
    picture.shown = '';
  }
  fetchThemePicture(picture, url, (arrived) => style.setProperty(property, `url("${arrived}")`));
};

/** Unlike the others, the logo on screen stays until the next one is there. */
export const showThemeLogo = (version: string) => {
  const picture = themePictures.logo;
  const own = logoOf(state.gameCode);
  const url = state.gameCode && version ? `${own}&v=${encodeURIComponent(version)}` : '';
  fetchThemePicture(picture, url, (arrived) => {
    logo.src = arrived;
  });
  if (url || !picture.shown) return;
  picture.shown = '';
  logo.src = own;
};
