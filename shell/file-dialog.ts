import { type ExecFileException, execFile } from 'node:child_process';
import { existsSync, mkdirSync } from 'node:fs';
import { homedir } from 'node:os';
import path from 'node:path';
import { answerOf, powershellWindow } from './powershell.ts';
import type { FileFilter } from './types.ts';

export interface FileQuestion {
  save: boolean;
  title: string;
  name?: string;
  filters?: FileFilter[];
}
/** The chosen path, or null when the user closed the dialog. Fails when there can be no dialog. */
export type ChooseFile = (question: FileQuestion) => Promise<string | null>;

/** The computer has no program that shows a dialog. The message tells the user what to install. */
export class NoDialogError extends Error {
  override name = 'NoDialogError';
}

const WINDOWS_DIALOG = `
  Add-Type -AssemblyName System.Windows.Forms
  [System.Windows.Forms.Application]::EnableVisualStyles()
  if ($env:DIALOG_SAVE) { $dialog = New-Object System.Windows.Forms.SaveFileDialog }
  else { $dialog = New-Object System.Windows.Forms.OpenFileDialog }
  $dialog.Title = $env:DIALOG_TITLE
  $dialog.FileName = $env:DIALOG_NAME
  $dialog.Filter = $env:DIALOG_FILTER
  $front = New-Object System.Windows.Forms.Form -Property @{ TopMost = $true }
  if ($dialog.ShowDialog($front) -eq 'OK') {
    [Convert]::ToBase64String([Text.Encoding]::UTF8.GetBytes($dialog.FileName))
  }`;

const patterns = ({ extensions }: FileFilter) => extensions.map(extension => `*.${extension}`);

const onWindows = ({ save, title, name = '', filters = [] }: FileQuestion) => ({
  ...powershellWindow(WINDOWS_DIALOG, {
    DIALOG_SAVE: save ? '1' : '',
    DIALOG_TITLE: title,
    DIALOG_NAME: name,
    DIALOG_FILTER: filters.map(filter => `${filter.name}|${patterns(filter).join(';')}`).join('|'),
  }),
  read: (output: string) => Buffer.from(output, 'base64').toString(),
  isClosed: () => false,
});

const onLinux = ({ save, title, name, filters = [] }: FileQuestion) => ({
  file: 'zenity',
  args: [
    '--file-selection',
    `--title=${title}`,
    ...(save ? ['--save', '--confirm-overwrite'] : []),
    ...(name ? [`--filename=${name}`] : []),
    ...filters.map(filter => `--file-filter=${filter.name} | ${patterns(filter).join(' ')}`),
  ],
  options: {},
  read: (output: string) => output.replace(/\n$/, ''),
  // Without a screen it says the same as when the user has closed it.
  isClosed: ({ code }: ExecFileException) =>
    code === 1 && Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY),
});

const downloadsFolder = () =>
  new Promise<string>(done => {
    execFile('xdg-user-dir', ['DOWNLOAD'], (error, output) => {
      const named = error ? '' : output.trim();
      // It names the home folder when it knows none for downloads.
      done(named && named !== homedir() ? named : path.join(homedir(), 'Downloads'));
    });
  });

/** A place among the downloads where no file is yet. */
const freePlace = async (fileName: string) => {
  const folder = await downloadsFolder();
  mkdirSync(folder, { recursive: true });
  const { name, ext } = path.parse(fileName);
  let place = path.join(folder, name + ext);
  for (let copy = 2; existsSync(place); copy++) place = path.join(folder, `${name} (${copy})${ext}`);
  return place;
};

/** Nobody can be asked: what is saved goes where a browser would put it. */
const withoutDialog = async ({ save, name }: FileQuestion) => {
  if (save && name) return freePlace(name);
  throw new NoDialogError(
    process.platform === 'win32'
      ? '이 PC에서는 PowerShell이 막혀 있어 파일을 고를 수 없어요.'
      : '파일을 고르는 창을 열려면 zenity를 설치해 주세요.',
  );
};

export const askInSystemDialog: ChooseFile = async question => {
  const isWindows = process.platform === 'win32';
  const dialog = isWindows ? onWindows(question) : onLinux(question);
  try {
    return dialog.read(await answerOf(dialog)) || null;
  } catch (cause) {
    const error = cause as ExecFileException;
    if (dialog.isClosed(error)) return null;
    // Offices keep PowerShell from their computers, or from all that a dialog needs.
    if (isWindows || error.code === 'ENOENT') return withoutDialog(question);
    throw new Error('파일 창을 열지 못했어요.', { cause });
  }
};
