/** How a request answers that did not come to its end: called off by the host, or failed with a sentence for them. */
export type Canceled = { success: false; canceled: true; reason?: 'version-mismatch'; error?: undefined };
export type Failed = { success: false; error: string; canceled?: undefined };

/** Of a request that asks the host where to save a file. */
export type SavedAnswer = { success: true; path: string } | Canceled | Failed;
