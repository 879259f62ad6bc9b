/** Texts that the program remembers by key, in a file of their own. Beyond the cap the one stored first goes. */
import { readMap, writeMap } from '../core/store.ts';

export const setCapped = <T>(map: Map<string, T>, key: string, value: T, most: number) => {
  map.set(key, value);
  const [first] = map.keys();
  if (map.size > most) map.delete(first!);
};

export const cappedMap = (file: string, most: number) => ({
  get: (key: string): string | null => {
    const value = readMap<unknown>(file).get(key);
    return typeof value === 'string' ? value : null;
  },
  set: (key: string, value: string) => {
    const map = readMap<unknown>(file);
    setCapped(map, key, value, most);
    writeMap(file, map);
  },
  delete: (key: string) => {
    const map = readMap<unknown>(file);
    if (map.delete(key)) writeMap(file, map);
  },
});
