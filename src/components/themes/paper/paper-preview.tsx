/*
 * Shows the edited card as it would print, with menus for the grid type and for sample cards or
 * those of a playlist. usePaperPreview turns the editor's state into an answer, which is split
 * here into a page for the frame, a list of warnings or a failure message. The frame reports back
 * how the text fitted, and FitReport shows that above it.
 */
import { useState } from 'react';
import type { GridType } from '../../../../lib/common/themes/answers.ts';
import { Select } from '../../../ui/index.ts';
import { type CardPageReport, FitReport } from './fit-report.tsx';
import { PreviewFrame } from './preview-frame.tsx';
import type { PaperEditor } from './use-paper-editor.ts';
import { usePaperPreview } from './use-paper-preview.ts';

/**
 * The order of the menu; the values double as their labels.
 */
const GRID_TYPES: readonly GridType[] = ['4x4', '5x5', '5x5-free'];

/**
 * Chosen by the answer's ownCards and not by the selected playlist, so the caption describes the
 * cards that were really drawn.
 */
const OWN_CARDS =
  'The first two cards generated for this playlist, as they would print. Choose Sample cards to see how the theme copes with very long titles, other languages and emoji.';
const SAMPLES =
  'Sample cards: an everyday one on top, and one with very long titles, long single words, other languages and emoji below.';

export const PaperPreview = ({ editor }: { editor: PaperEditor }) => {
  const { preview, gridType, setGridType, choices, playlistId, setPlaylistId } = usePaperPreview(editor);
  // Null until the first report arrives. A new page does not clear it, so the former figures stand
  // until the frame reports again.
  const [report, setReport] = useState<CardPageReport | null>(null);
  const warnings = preview?.success ? preview.warnings : [];
  // Null while there is no answer and false after a success; both let the frame's message fall
  // back to the preparing text. A failure without a message gets a general one.
  const failure = preview && !preview.success && (preview.message || 'The preview could not be made.');
  return (
    <section aria-label="Preview" className="flex min-h-0 flex-col gap-2">
      <div className="flex gap-2">
        <Select
          aria-label="Preview grid type"
          value={gridType}
          options={GRID_TYPES.map((type) => ({ value: type, label: type }))}
          onChange={setGridType}
          className="w-32! shrink-0"
        />
        <Select
          aria-label="Cards to preview"
          value={playlistId}
          options={[
            { value: '', label: 'Sample cards' },
            ...choices.map(({ id, name }) => ({ value: id, label: name })),
          ]}
          onChange={setPlaylistId}
        />
      </div>
      <FitReport report={report} />
      <ul role="status" className="max-h-15 shrink-0 overflow-y-auto text-small text-warning-ink empty:hidden">
        {warnings.map((warning) => (
          <li key={warning}>{warning}</li>
        ))}
      </ul>
      <PreviewFrame
        page={preview?.success ? preview.page : null}
        message={failure || 'Preparing preview…'}
        onReport={setReport}
      />
      <p className="text-muted text-small">
        {preview?.success && preview.ownCards ? OWN_CARDS : SAMPLES} Your header text, display option, logo and second
        image come from Card Settings.
      </p>
    </section>
  );
};
