/*
 * One example, a macOS version, makes up this chapter's list.
 */
import { example, type Tie } from '../ties.ts';

export const figures: readonly Tie[] = [example`Before macOS 13`];
