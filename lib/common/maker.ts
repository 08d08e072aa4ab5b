/** Who makes Tavelo Bingo and where on the web: set before a build for hosts. */
export const MAKER_NAME = 'Tavelo';
export const MAKER_SITE = 'https://tavelo.example';
export const HELP_SITE = `${MAKER_SITE}/help/`;
