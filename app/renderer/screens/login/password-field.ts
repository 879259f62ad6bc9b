/** The login form's password field. A mark stands in it for a saved password, which never reaches the page. */
import { decoratePassword } from '../../frame/password.ts';
import { $ } from '../../frame/state.ts';

const SAVED_MARK = '●●●●●●●●●●';
const HINT = '비밀번호';

const field = () => $<HTMLInputElement>('loginPw');
const isSaved = () => 'saved' in field().dataset;

export function bindPassword(): void {
  decoratePassword(field());
  // Wherever the cursor stands, the first key replaces the whole mark.
  field().addEventListener('beforeinput', () => {
    if (isSaved()) emptyPassword();
  });
  field().addEventListener('input', () => {
    if (field().value !== SAVED_MARK) dropSavedMark();
  });
  field().addEventListener('focus', () => {
    if (isSaved()) field().select();
  });
}

/** Empty while the mark stands there. */
export const typedPassword = () => (isSaved() ? '' : field().value);

export function markSaved(): void {
  field().value = SAVED_MARK;
  field().dataset.saved = '';
  field().placeholder = '';
}

function dropSavedMark(): void {
  delete field().dataset.saved;
  field().placeholder = HINT;
}

export function setPassword(text: string): void {
  field().value = text;
  dropSavedMark();
}

export const emptyPassword = () => setPassword('');
