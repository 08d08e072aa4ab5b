/** What the guide consists of. */
export interface ChapterOutline {
  /**
   * A link to the chapter may be called by this title or by any part of it, in capitals or small
   * letters: "patterns" fits "Winning patterns". A link to one of its sections from another
   * chapter may use it as well. `linkFaults` compares labels with this text and not with the
   * chapter's own heading, so a new title here can turn links all over the guide into faults.
   */
  readonly title: string;
  /** Headings of level 2. */
  readonly sections: number;
  /** Headings of level 3, where their number is part of the plan. */
  readonly parts?: number;
  /**
   * Always given, so a chapter without tables says 0. For the troubleshooting chapter the number
   * goes with `ROWS` in forms.ts, which has one entry for each table; the two change together.
   */
  readonly tables: number;
  /** Callouts by their labels; "important" has none. */
  readonly callouts?: readonly ('tip' | 'note' | 'important')[];
  /** The numbers of the chapters that it links to; "8#" when a link goes to a section there, "#" for its own sections. */
  readonly links: string;
}

/**
 * Each key is the file's name without ".md". It finds missing chapters, the file of figures, the
 * form and the targets of links, so a renamed chapter needs all of them changed. `links` is
 * compared both ways with what the chapter has: a link that is not listed is a fault, and so is a
 * listed one that is not there. Order does not matter, but numbers are parted by one space and
 * have no leading nought, since "08-cards.md" is read as 8. A chapter is listed once: a single
 * link to a section makes it "8#", even beside plain links.
 */
export const OUTLINE: Readonly<Record<string, ChapterOutline>> = {
  '01-welcome': {
    title: 'Welcome to Tavelo Bingo',
    sections: 10,
    tables: 3,
    links: '2 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 21 22 23 24 25 26',
  },
  '02-getting-started': {
    title: 'Getting started',
    sections: 8,
    tables: 2,
    links: '1# 5 6 7 8 11 12 13 15 17 18 20 21 22 24 #',
  },
  '04-home': { title: 'Home', sections: 7, tables: 1, links: '5 6 7 8 12 14 16 #' },
  '05-demo-night': { title: 'Demo Night', sections: 10, tables: 1, links: '2# 7 8 12 15 16 21 22 #' },
  '06-media-library': {
    title: 'Media Library',
    sections: 12,
    tables: 3,
    callouts: ['important'],
    links: '5 7 8# 20 21 #',
  },
  '07-playlists': {
    title: 'Playlists',
    sections: 9,
    tables: 3,
    callouts: ['important', 'important', 'tip'],
    links: '5 6# 8 12 14 21',
  },
  '08-cards': { title: 'Cards', sections: 10, tables: 4, links: '6 7# 9 10 16 #' },
  '09-card-themes': { title: 'Card Themes', sections: 12, tables: 3, links: '8# 13 15 21' },
  '10-patterns': { title: 'Winning patterns', sections: 5, tables: 1, links: '12 13 18' },
  '11-venues': { title: 'Venues', sections: 10, tables: 1, links: '14 18' },
  '12-playing-a-game': {
    title: 'Playing a game',
    sections: 21,
    tables: 12,
    links: '6 8 10 11 13# 14 15# 16 17 20 22# #',
  },
  '13-projector-sounds-and-promo': {
    title: 'The projector, sound effects and promo videos',
    sections: 7,
    tables: 3,
    links: '9 12 15 20 21 22# 27',
  },
  '14-game-history': { title: 'Game History', sections: 8, tables: 1, links: '7 11 17 18 19 21' },
  '15-phone-games': { title: 'Phone games (digital play)', sections: 16, tables: 3, links: '8 9 12 16 17 23 #' },
  '16-paper-and-hybrid-nights': {
    title: 'Paper and hybrid nights',
    sections: 9,
    tables: 1,
    links: '8 12 15 17# #',
  },
  '17-player-pass': { title: 'Player Pass', sections: 13, tables: 0, links: '11 14 15 16# 18 19#' },
  '18-competitions-and-badges': {
    title: 'Competitions and badges',
    sections: 7,
    tables: 3,
    links: '11 14 17 19#',
  },
  '19-players-page-and-notifications': {
    title: 'Players page and notifications',
    sections: 11,
    tables: 2,
    links: '15 17 18# 22 #',
  },
  '20-settings': {
    title: 'Settings',
    sections: 6,
    tables: 6,
    links: '5 6 8 9 10 11 12 13# 15 17 21# 22# #',
  },
  '21-ostrel-packs-backups-and-moving': {
    title: 'Ostrel Packs, backups and moving your setup',
    sections: 8,
    tables: 5,
    links: '6 7 8 9 19 #',
  },
  '22-help-updates-and-support': {
    title: 'Help, updates and support',
    sections: 9,
    tables: 5,
    callouts: ['important'],
    links: '12# #',
  },
  '23-for-your-players': {
    title: 'For your players: what they see and what to tell them',
    sections: 8,
    tables: 3,
    links: '15 16 19',
  },
  '24-checklists': {
    title: 'Checklists',
    sections: 7,
    parts: 0,
    tables: 0,
    links: '6 7 8 9 10 11 12 13# 14 15 16 17 18 19 21 22 23',
  },
  '25-troubleshooting-faq': {
    title: 'Troubleshooting and FAQ',
    sections: 12,
    parts: 91,
    tables: 2,
    callouts: ['tip'],
    links: '2 5 6 7 8 9 10 11 12# 13# 14 15 16 17 18 19 21 22# 23',
  },
  '26-glossary': {
    title: 'Glossary',
    sections: 0,
    parts: 76,
    tables: 0,
    links: '5 6 7 8 9 10 11 12# 13# 14 15# 16 17 18 19 20 21 22# 23',
  },
  '27-appendix-extended-display': {
    title: 'Appendix: Setting up the TV or projector as an extended display',
    sections: 9,
    tables: 1,
    links: '13 20 24',
  },
};
