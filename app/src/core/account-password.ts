/** The password of the user's own account, kept for the login screen when he wishes so. */
import { existsSync } from 'node:fs';
import { file, readSealed, remove, writeSealed } from './user-files.ts';

const FILE = 'cred.bin';

export const saveSecret = (password: string): boolean => password !== '' && writeSealed(FILE, password);
export const loadSecret = (): string => readSealed(FILE, String) ?? '';
export const hasSecret = (): boolean => existsSync(file(FILE));
export const clearSecret = () => remove(FILE);
