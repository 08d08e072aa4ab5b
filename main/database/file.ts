import { databaseFileName } from '../../lib/shell/database-file.ts';

/** The database file of this run, chosen by how it was launched. */
export const DB_FILE_NAME = databaseFileName(process.argv, process.env);
