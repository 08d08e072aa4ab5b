/** What a player can choose, and in which words. One choice is the page's own advice. */
export interface Facts {
  signedIn: boolean;
  /** A phone game is running. */
  live: boolean;
  /** There is a place to sign in. */
  canSignIn: boolean;
}

export interface Choice {
  title: string;
  line: string;
  advised?: boolean;
}

export const CHOICES = ['phone', 'paper', 'sign-in', 'get-pass'] as const;

/** The choices that show. */
export const choicesFor = ({
  signedIn,
  live,
  canSignIn,
}: Facts): Partial<Record<(typeof CHOICES)[number], Choice>> => ({
  ...(live && {
    phone: signedIn
      ? { title: 'Play on my phone', line: 'Join the game, get your cards, and tonight counts', advised: true }
      : {
          title: 'Play on my phone as a guest',
          line: 'Join the game now — tonight will not count towards a Player Pass',
        },
  }),
  ...((live || signedIn) && {
    paper: {
      title: live ? "I'm playing paper cards" : "Claim tonight's paper cards",
      line: "Claim tonight's cards so your games and wins count",
      advised: !live,
    },
  }),
  ...(!signedIn && {
    ...(canSignIn && {
      'sign-in': {
        title: 'Sign in to your Player Pass',
        line: 'Already have one? Sign in with your email and we will bring you back here.',
      },
    }),
    'get-pass': {
      title: 'Get a Player Pass',
      line: 'Keep your games, wins and points across every night you play',
      advised: true,
    },
  }),
});
