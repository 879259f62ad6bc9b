/**
 * All that the program keeps on this computer: state files, preferences, logins. Every call looks at the disk as it is,
 * and none but `writeOrFail` ever fails.
 */
export { clearSecret, hasSecret, loadSecret, saveSecret } from './account-password.ts';
export { GROUPS, getPrefs, marketUse, POIZON_BASIS, setPrefs } from './prefs.ts';
export {
  credAt,
  credInfo,
  delCred,
  getAuto,
  getCred,
  getSocial,
  hasLogin,
  setAuto,
  setCred,
  setModeId,
  setSocial,
  setUserOnly,
  setVainTries,
  vainTries,
} from './saved-logins.ts';
export {
  canSeal,
  file,
  initFiles as init,
  owner,
  read,
  readAt,
  readMap,
  readOrFail,
  readSealed,
  remove,
  removeUser,
  setUser,
  write,
  writeMap,
  writeOrFail,
  writeSealed,
} from './user-files.ts';
