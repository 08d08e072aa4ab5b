/** The help assistant's conversations, as this computer keeps them. */

/** A guide or a tutorial that an answer drew on. */
export interface HelpSource {
  readonly slug: string;
  readonly title: string;
  readonly tutorialNumber?: number | string;
  /** On the web; absent when there is nothing to open. */
  readonly videoUrl?: string;
}

export interface HelpMessage {
  readonly id: string;
  readonly role: 'user' | 'assistant';
  readonly content: string;
  readonly sources: readonly HelpSource[];
  /** False for an answer that the guides do not cover. */
  readonly answered: boolean;
  readonly created_at: string;
}

export interface HelpThread {
  readonly id: string;
  /** The first question. */
  readonly title: string;
  readonly created_at: string;
  readonly updated_at: string;
}

export interface HelpConversation extends HelpThread {
  readonly messages: readonly HelpMessage[];
}

export interface HelpStatus {
  readonly available: boolean;
  /** The account server is out of reach. */
  readonly offline?: boolean;
}

export interface HelpQuestion {
  /** Null for a new conversation. */
  readonly threadId: string | null;
  readonly question: string;
}

export type HelpAnswer =
  | ({ readonly success: true; readonly threadId: string; readonly answer: string } & Pick<
      HelpMessage,
      'sources' | 'answered'
    >)
  | { readonly success: false; readonly threadId?: string; readonly message: string };

type Entry = Readonly<Record<string, unknown>>;

const isWebAddress = (value: unknown): value is string => typeof value === 'string' && /^https?:\/\//i.test(value);

/** The sources in a list that came from outside: only text to read, and addresses on the web. */
export const cleanSources = (list: unknown): HelpSource[] => {
  if (!Array.isArray(list)) return [];
  return list.flatMap((source: unknown) => {
    const { slug, title, tutorialNumber, videoUrl } = Object(source) as Entry;
    if (typeof title !== 'string' || !title) return [];
    return {
      slug: typeof slug === 'string' ? slug : title,
      title,
      ...((typeof tutorialNumber === 'number' || typeof tutorialNumber === 'string') && { tutorialNumber }),
      ...(isWebAddress(videoUrl) && { videoUrl }),
    };
  });
};
