/** How the Play Game screen opens a dialog, and hears that it closed. */
export interface OpenState {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}
