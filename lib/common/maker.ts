/** Who makes Tavelo Bingo and where on the web: set before a build for hosts. */
export const MAKER_NAME = 'Tavelo';
export const MAKER_SITE = 'https://tavelo.example';
export const HELP_SITE = `${MAKER_SITE}/help/`;
export const SUPPORT_EMAIL_ADDRESS = 'support@tavelo.example';

/** The content pack's training video, as a video site links to it. Its chapters stand with the screen that shows it. */
export const TRAINING_VIDEO_ADDRESS = '';

/** The tools for music videos. One without an address is not out yet. */
export const TOOL_SITES = {
  quellan: `${MAKER_SITE}/quellan`,
  orsely: `${MAKER_SITE}/orsely`,
  pendrix: `${MAKER_SITE}/pendrix`,
};
