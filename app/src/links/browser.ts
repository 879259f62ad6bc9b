/** Where the links find windows of their own and the partitions in which logins live. */
import type { App, ChildWindowOptions } from '../../../shell/types.ts';

export type Browser = Pick<App, 'openWindow' | 'partition'>;

let browser: Browser;
export const useBrowser = (given: Browser) => {
  browser = given;
};

export const openWindow = (options: ChildWindowOptions) => browser.openWindow(options);
export const partition = (name: string) => browser.partition(name);
