/** On a machine without a display: shows the developer what he would see. */
import { writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { App, MainWindow } from '../../../shell/types.ts';

const VIEW_SHOWN = `new Promise(done => {
  const look = () => (document.body?.dataset.view ? setTimeout(done, 300) : setTimeout(look, 30));
  look();
})`;

export const showPicture = async (app: App, window: MainWindow) => {
  await window.run(VIEW_SHOWN);
  const file = path.join(app.dataDir, 'window.png');
  await writeFile(file, await window.picture());
  console.log(`No display here: Pelvane runs headless. A picture of its window: ${file}`);
};
