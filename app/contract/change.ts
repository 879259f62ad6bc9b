/** Sets some fields of a record. `Object.assign` would also take those that it doesn't have. */
export const change = <T extends object>(target: T, fields: Partial<T>): T => Object.assign(target, fields);
