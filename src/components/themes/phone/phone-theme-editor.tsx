import type { EditorProps } from '../editor-contract.ts';

export const PhoneThemeEditor = ({ modeSwitch }: EditorProps) => (
  <div className="flex flex-col gap-3">
    <h1 className="font-display text-title">Card Themes</h1>
    {modeSwitch}
    <p className="text-muted">The phone side is not in this version yet.</p>
  </div>
);
