/** How Windows knows the program: in the taskbar and, for developers, in the Start menu. */
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { Application } from '../../../shell/index.ts';

const ID = 'DAZeri.PelvaneJW';

type Known = Pick<Application, 'packaged' | 'taskbar'>;

export const introduce = ({ packaged, taskbar }: Known, root: string, name: string) => {
  if (packaged) {
    const { startFile } = JSON.parse(readFileSync(join(root, 'packaged.json'), 'utf8'));
    const program = join(dirname(root), startFile);
    taskbar.identify({ id: ID, name, icon: program, command: `"${program}"` });
    return;
  }
  const id = `${ID}.Dev`;
  const icon = join(root, 'app/assets/icon.ico');
  const program = process.execPath;
  const args = `"${join(root, 'start.js')}"`;
  taskbar.identify({ id, name, icon, command: `"${program}" ${args}` });
  const description = 'Pelvane JW (개발 모드)'; // noi18n
  taskbar.writeShortcut({ id, name: `${name} Dev`, icon, program, args, description });
};
