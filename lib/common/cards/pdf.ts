/** What an export is busy with, besides the steps that take no time. */
export type PdfStage = 'fonts' | 'printing';

/**
 * How an export ended. A failure without a message is the host's own cancel; `shown` tells that the core has already said
 * it in a message box. Warnings are sentences without a final full stop.
 */
export type PdfAnswer = { success: true; warnings?: string[] } | { success: false; message?: string; shown?: boolean };
