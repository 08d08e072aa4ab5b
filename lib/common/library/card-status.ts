export interface DeckState {
  cardsUpdated?: number | null;
  songsEditedSinceCards?: number | null;
}

export interface CardStatus {
  label: 'Regenerate' | 'Reprint PDFs' | 'Up to date';
  colour: 'red' | 'amber' | 'green';
  /** What it means for the host. */
  hint?: string;
  dismissable: boolean;
}

/** Whether a playlist's cards still fit it. A playlist that never had any says "Regenerate" too. */
export const cardStatus = ({ cardsUpdated, songsEditedSinceCards }: DeckState): CardStatus => {
  if (!cardsUpdated) {
    return {
      label: 'Regenerate',
      colour: 'red',
      hint: 'The playlist changed after these cards were generated — regenerate them.',
      dismissable: false,
    };
  }
  if (!songsEditedSinceCards) return { label: 'Up to date', colour: 'green', dismissable: false };
  return {
    label: 'Reprint PDFs',
    colour: 'amber',
    hint: "A song's artist or title changed after these cards were generated. Screens already show the new wording, and so will a new PDF — only cards you have ALREADY PRINTED show the old one. No need to regenerate: export the PDF again if you printed this playlist, or dismiss this if you did not.",
    dismissable: true,
  };
};
