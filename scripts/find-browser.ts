/** Prints the browser that the application would draw its windows with. Without one it fails, and says what to install. */
import { findBrowser, NO_BROWSER } from '../main/shell/browser/find.ts';

const browser = findBrowser();
if (browser) console.log(browser);
else console.error(NO_BROWSER);
process.exitCode = browser ? 0 : 1;
