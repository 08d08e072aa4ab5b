/*
 * Opens the Windows Forms dialogs through a PowerShell script. The request reaches the script as
 * JSON in the CHOOSER variable, so titles and paths are never spliced into its text. Opening and
 * saving both go through choose, which splits the printed lines into paths.
 */
import type { PushTarget } from '../channels.ts';
import type { OpenChooser, SaveChooser } from '../types.ts';
import { runChooser } from './run-chooser.ts';

/**
 * UTF-8 output keeps letters outside the console's code page intact in paths. A path that is an
 * existing folder becomes the start; any other is split into its parent and a proposed file name.
 * The topmost form owns the dialog, which keeps it in front. Anything but OK ends with code 1 and
 * prints no path.
 */
const SCRIPT = `
$ErrorActionPreference = 'Stop'
[Console]::OutputEncoding = [Text.Encoding]::UTF8
Add-Type -AssemblyName System.Windows.Forms
$wanted = $env:CHOOSER | ConvertFrom-Json
if ($wanted.folder) {
  $dialog = New-Object System.Windows.Forms.FolderBrowserDialog
  $dialog.Description = $wanted.title
  if ($wanted.path) { $dialog.SelectedPath = $wanted.path }
} else {
  $kind = if ($wanted.save) { 'SaveFileDialog' } else { 'OpenFileDialog' }
  $dialog = New-Object "System.Windows.Forms.$kind"
  $dialog.Title = $wanted.title
  $dialog.Filter = $wanted.filter
  if ($wanted.multiple) { $dialog.Multiselect = $true }
  if ($wanted.path) {
    if (Test-Path -LiteralPath $wanted.path -PathType Container) { $dialog.InitialDirectory = $wanted.path }
    else {
      $parent = Split-Path -Path $wanted.path
      if ($parent) { $dialog.InitialDirectory = $parent }
      $dialog.FileName = Split-Path -Path $wanted.path -Leaf
    }
  }
}
$front = New-Object System.Windows.Forms.Form -Property @{ TopMost = $true }
if ($dialog.ShowDialog($front) -ne 'OK') { exit 1 }
if ($wanted.folder) { $dialog.SelectedPath } else { $dialog.FileNames }
`;

const choose = async (window: PushTarget, chooser: OpenChooser & { save?: boolean }): Promise<string[] | null> => {
  const { title, defaultPath = '', filters = [], folder = false, multiple = false, save = false } = chooser;
  // These dialogs need a single-threaded apartment, hence "-STA". Images with jpg and png become
  // "Images|*.jpg;*.png", and further filters follow after another "|".
  const answer = await runChooser(window, 'powershell.exe', ['-NoProfile', '-STA', '-Command', SCRIPT], {
    title,
    path: defaultPath,
    folder,
    multiple,
    save,
    filter: filters
      .map(({ name, extensions }) => `${name}|${extensions.map((extension) => `*.${extension}`).join(';')}`)
      .join('|'),
  });
  return answer === null ? null : answer.split(/\r?\n/);
};

export const openFiles = (window: PushTarget, chooser: OpenChooser) => choose(window, chooser);

export const saveFile = async (window: PushTarget, chooser: SaveChooser) =>
  (await choose(window, { ...chooser, save: true }))?.[0] ?? null;
