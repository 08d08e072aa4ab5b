/** What the assistant of the sandbox knows: a few short answers, each under the heading that it names as its source. */
export interface HelpSection {
  /**
   * Plain text with no Markdown in it, so quotation marks stand as they are, as in the heading
   * about "Reprint PDFs". No two entries share a title, which keeps a heading enough to tell which
   * answer is meant.
   */
  readonly title: string;
  /**
   * Markdown of a small range: paragraphs, numbered and dashed lists, bold, italics and inline
   * code, with no headings, tables or links. A blank line parts a paragraph from the list that
   * follows it.
   */
  readonly text: string;
}

/**
 * The template literals keep every line break and leading space, which is why their lines start at
 * the left edge whatever the indentation of the code around them: four spaces in front would turn
 * a Markdown paragraph into a code block. A backtick within a text needs a backslash, or it would
 * end the literal; \`101\` comes out as 101 between two backticks.
 */
export const HELP_SECTIONS: readonly HelpSection[] = [
  {
    title: 'Your first game: install Demo Night',
    text: `You need no music videos to try a game:

1. On **Home**, press **Install Demo Night**. It brings 24 songs and a deck of cards.
2. Press **Play Demo Night**, then **Open Game Window**.
3. Press **Start Digital Game** and scan the code with your phone.
4. Press **Start Game**.`,
  },
  {
    title: 'A paper night with Player Passes',
    text: `Before the night:

1. On **Settings**, tick **Let players claim a Player Pass**.
2. On **Cards**, generate the cards of your playlist and print them with **PDF**.

Every player then takes part in two ways at once: they mark their *printed* card, and their Pass keeps the rounds that they claim.`,
  },
  {
    title: 'Cards show the old song titles',
    text: `Cards that are **already printed** keep the wording of the day they were printed. Screens and phones show the new one at once.

Press **PDF** on the Cards page to print the playlist again. There is no need to generate new cards.`,
  },
  {
    title: 'What "Reprint PDFs" means',
    text: `**Reprint PDFs** stands beside a playlist when a song's artist or title was changed after its cards were generated.

- If you printed this playlist, export its PDF again.
- If you did not, dismiss the note with the small cross beside it.`,
  },
  {
    title: 'Print cards that do not clash with digital numbers',
    text: `Phones get their cards from number 1 up, so print from a number that they will not reach.

1. On **Play Game**, open **Game Settings**.
2. Under *General*, set **Paper cards start at card number**, such as \`101\`.
3. Hand out printed cards from that number on.`,
  },
  {
    title: 'Add music videos to the media library',
    text: `1. On **Settings**, choose the **Media library folder**.
2. On **Media Library**, press **Add Media** and tick the files that you want.

Name your files \`Artist - Title.mp4\`, and nobody has to type either of them.`,
  },
  {
    title: 'The game does not show on the TV or projector',
    text: `Press **Screen Check** on Play Game. It names the screen that the game goes to and shows a *test card* on it.

- No second screen in the list: check the cable, and that the computer extends its display instead of mirroring it.
- The wrong one: choose another there.`,
  },
  {
    title: 'Back up everything and move to another computer',
    text: `On **Backup & Restore**, press **Back Up Now** and keep the file away from this computer. **Restore from Backup** brings it back, here or on another one.

Media files are not in it: copy your media library folder as well.`,
  },
];
