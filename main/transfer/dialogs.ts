import {
  type Caller,
  chooseFiles,
  chooseSaveFile,
  type MessageBox,
  type OpenChooser,
  type SaveChooser,
  showMessageBox,
} from '../shell/index.ts';

/** How a transfer asks the host; tests answer in the host's place. */
export interface HostDialogs {
  chooseFile(chooser: OpenChooser): Promise<string | null>;
  chooseSaveFile(chooser: SaveChooser): Promise<string | null>;
  /** The index of the button pressed. */
  ask(box: MessageBox): Promise<number>;
}

/** Dialogs that belong to the window whose page asked. */
export const dialogsOf = ({ window }: Caller): HostDialogs => ({
  chooseFile: async (chooser) => (await chooseFiles(window, chooser))?.[0] ?? null,
  chooseSaveFile: (chooser) => chooseSaveFile(window, chooser),
  ask: (box) => showMessageBox(window, box),
});
