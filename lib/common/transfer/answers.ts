import type { Canceled, Failed } from '../answers.ts';

export type ExportAnswer = { success: true; path: string; fileCount: number } | Canceled | Failed;

export interface ImportedThemes {
  added: number;
  updated: number;
  alreadyHere: number;
  /** Theme pictures that could not be used, named in words. */
  dropped: string[];
}

export type ImportAnswer =
  | {
      success: true;
      importedTables: number;
      /** Media files the set-up needs and this computer lacks. */
      missingFiles: unknown[];
      /** Sections an older file did not carry; their tables are empty now. */
      missingTables: string[];
      backupPath: string;
      cardThemes: ImportedThemes | null;
    }
  | Canceled
  | Failed;

export type PlaylistImportAnswer =
  | {
      success: true;
      playlistName: string;
      missingVideos: number;
      newVideoRows: number;
      unmappedCells: number;
      gridsRemapped: number;
    }
  | Canceled
  | Failed;
