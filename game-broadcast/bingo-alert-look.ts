import type { DisplaySettings } from '../lib/common/account/settings.ts';
import { type NoticeLook, noticeLook } from '../lib/common/themes/notice-look.ts';
import { colour } from '../lib/common/themes/theme-values.ts';
import { rgba } from '../lib/vendor/card-theme/colours.ts';

const perCent = (value: unknown) => Math.min(Math.max(Number(value) || 80, 0), 100);

/** The alert as players see it on their phones, or in the colours of a song's words when phones have no theme. */
export const bingoAlertLook = (theme: unknown, display: Partial<DisplaySettings>): NoticeLook => {
  const words = colour(`#${display.broadcast_title_font_color}`) ?? '#b8fc70';
  const ground = colour(`#${display.broadcast_title_background_color}`) ?? '#000000';
  return (
    noticeLook(theme) ?? {
      bg: rgba(ground, perCent(display.broadcast_title_background_opacity) / 100),
      head: words,
      fg: words,
      border: null,
    }
  );
};
