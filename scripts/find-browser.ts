/** Prints the browser that the application would draw its windows with; nothing when there is none. */
import { findBrowser } from '../main/shell/browser/find.ts';

console.log(findBrowser() ?? '');
