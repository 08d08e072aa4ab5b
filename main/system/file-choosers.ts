/*
 * Answers the pages' requests for a folder or a file with the system's chooser. Each channel is
 * bound to one fixed chooser through `pick`, which opens it over the asking window and turns the
 * result into the form that pages expect.
 */
import type { PickedFiles } from '../../lib/common/system/picked-files.ts';
import { type Caller, chooseFiles, handle, type OpenChooser } from '../shell/index.ts';

const VIDEOS = { name: 'Videos', extensions: ['mp4', 'mkv'] };
const SOUNDS = { name: 'Audio Files', extensions: ['mp3', 'wav', 'ogg'] };
/**
 * Narrower than `PICTURES`, though both appear as "Images": a .webp or .jpeg file is in the second
 * list alone.
 */
const PHOTOS = { name: 'Images', extensions: ['jpg', 'png', 'gif'] };
const PICTURES = { name: 'Images', extensions: ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp'] };

const pick =
  (chooser: OpenChooser) =>
  async ({ window }: Caller): Promise<PickedFiles> => {
    const filePaths = await chooseFiles(window, chooser);
    // Without a choice the page still gets a list, an empty one, beside `canceled: true`.
    return { canceled: !filePaths, filePaths: filePaths ?? [] };
  };

/** The system's choosers for one folder or one file, over the window that asks. */
export const registerFileChoosers = () => {
  handle('select-directory', pick({ title: 'Choose Folder', folder: true }));
  handle('select-video-file', pick({ title: 'Choose Video', filters: [VIDEOS] }));
  handle('select-audio-file', pick({ title: 'Choose Sound', filters: [SOUNDS] }));
  handle('select-sound-file', pick({ title: 'Choose Sound', filters: [SOUNDS] }));
  handle('select-image-file', pick({ title: 'Choose Picture', filters: [PHOTOS] }));
  handle('dialog:select-image', pick({ title: 'Choose Picture', filters: [PICTURES] }));
};
