/*
 * Words the outcome of a successful import as one line of text. Each finding yields its own
 * sentence or a falsy value, and only the sentences are joined.
 */
import type { ImportAnswer } from '../../../lib/common/transfer/answers.ts';

/**
 * Failed answers are excluded, so a caller must narrow on success first.
 */
type Imported = Extract<ImportAnswer, { success: true }>;

const themesSentence = ({ added, updated, alreadyHere }: NonNullable<Imported['cardThemes']>) =>
  `Card themes: ${added} added, ${updated} replaced by the file's version${alreadyHere ? `, ${alreadyHere} already here` : ''}; themes only on this laptop were kept`;

/** What the host should know of an import that succeeded. */
export const importSummary = ({ missingTables, missingFiles, cardThemes }: Imported): string => {
  // Zero lengths and a null cardThemes fall out in the filter.
  const parts = [
    missingTables.length && `This export predates ${missingTables.join(', ')} — those were cleared`,
    missingFiles.length && `${missingFiles.length} media file(s) still need copying`,
    cardThemes && (cardThemes.added || cardThemes.updated || cardThemes.alreadyHere) && themesSentence(cardThemes),
    cardThemes?.dropped.length && `${cardThemes.dropped.length} theme picture(s) could not be used`,
  ].filter(Boolean);
  // With no parts the join gives '', which selects the fallback.
  return parts.join('. ') || 'All data imported';
};
