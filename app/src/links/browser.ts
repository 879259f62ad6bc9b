/** Where the links find windows of their own and the partitions in which logins live. */
import type { ChildWindowOptions, Page, Partition } from '../../../shell/types.ts';

export interface Browser {
  openWindow(options: ChildWindowOptions): Page;
  partition(name: string): Partition;
}

let browser: Browser;
export const useBrowser = (given: Browser) => {
  browser = given;
};

export const openWindow = (options: ChildWindowOptions) => browser.openWindow(options);
export const partition = (name: string) => browser.partition(name);
