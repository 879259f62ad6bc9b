/** On Windows the browser puts the installed page into the start menu and onto the desktop: there it would open without the program. */
import { readdir, readFile, rm } from 'node:fs/promises';
import { homedir } from 'node:os';
import path from 'node:path';
import { answerOf, powershell } from './powershell.ts';

/** They come a while after the page is installed. */
const LOOKS = 20;
const LOOK_MS = 1000;

/** It may lie in OneDrive, under a name in the user's language. */
const desktopFolder = () =>
  answerOf(
    powershell(
      `[Convert]::ToBase64String([Text.Encoding]::UTF8.GetBytes([Environment]::GetFolderPath('Desktop')))`,
      {},
    ),
  ).then(
    answer => Buffer.from(answer, 'base64').toString(),
    () => path.join(homedir(), 'Desktop'),
  );

/** Takes away what opens the installed page, and nothing else: a shortcut holds the whole command. */
export async function removeShortcuts(folders: string[], appId: string) {
  const command = Buffer.from(`--app-id=${appId}`, 'utf16le');
  for (const folder of folders) {
    const names = await readdir(folder).catch(() => []);
    for (const file of names.filter(name => name.endsWith('.lnk')).map(name => path.join(folder, name))) {
      const isOurs = await readFile(file).then(
        bytes => bytes.includes(command),
        () => false,
      );
      if (isOurs) await rm(file, { force: true }).catch(() => {});
    }
  }
}

/** Each browser has a folder of its own in the menu. */ // unseen
export async function keepOutOfMenus(appId: string) {
  if (process.platform !== 'win32') return;
  const menu = path.join(process.env.APPDATA ?? '', 'Microsoft/Windows/Start Menu/Programs');
  const desktop = await desktopFolder();
  for (let look = 0; look < LOOKS; look++) {
    const inMenu = await readdir(menu, { withFileTypes: true }).catch(() => []);
    const folders = inMenu.filter(entry => entry.isDirectory()).map(({ name }) => path.join(menu, name));
    await removeShortcuts([desktop, menu, ...folders], appId);
    await new Promise(done => setTimeout(done, LOOK_MS));
  }
}
