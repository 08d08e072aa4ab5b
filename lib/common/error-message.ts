/** What a failure says, for an answer to a page or a line in the log. */
export const errorMessage = (error: unknown): string => (error instanceof Error ? error.message : String(error));
