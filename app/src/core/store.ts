/** All that the program keeps on this computer: state files, preferences, logins. Nothing here ever throws or caches. */
export { clearSecret, hasSecret, loadSecret, saveSecret } from './account-password.ts';
export { GROUPS, getPrefs, POIZON_BASIS, setPrefs } from './prefs.ts';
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
} from './saved-logins.ts';
export {
  file,
  initFiles as init,
  read,
  readSealed,
  remove,
  setUser,
  write,
  writeOrFail,
  writeSealed,
} from './user-files.ts';
