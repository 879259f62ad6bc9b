/**
 * One site of the list. It is made once and changed in place, so that nothing moves or vanishes under the user's
 * hands, least of all a password that he is typing.
 */
import type { LinkRow, SocialProvider } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { decoratePassword } from '../../frame/password.ts';
import { $, api, el } from '../../frame/state.ts';
import { logInDirectly, saveAndLogIn, type Typed } from './logins.ts';
import { logInByProvider } from './provider-logins.ts';
import { nameOf, providersAt, savedAccount } from './providers.ts';
import { accountOf, adviceOf, isAtWork, noteOf, saveLabel, saveTitle, standingOf, stateOf } from './rules.ts';

/** The elements of the template, by their `data-part`. */
interface Parts {
  form: HTMLFormElement;
  pick: HTMLInputElement;
  logo: HTMLElement;
  label: HTMLElement;
  note: HTMLElement;
  advice: HTMLElement;
  kept: HTMLButtonElement;
  keptIcon: HTMLElement;
  account: HTMLElement;
  keptAs: HTMLElement;
  fields: HTMLElement;
  user: HTMLInputElement;
  pw: HTMLInputElement;
  save: HTMLButtonElement;
  open: HTMLButtonElement;
  ways: HTMLElement;
  saveId: HTMLInputElement;
  savePw: HTMLInputElement;
  auto: HTMLInputElement;
  state: HTMLElement;
}

const ACCOUNT_TITLE =
  '넣고 카카오·네이버·애플 아이콘 = 그 계정으로 저장·그 방식으로 로그인 / [로그인] = 이 몰 계정으로 로그인';

export class SiteRow {
  readonly element: HTMLElement;
  #parts: Parts;
  #row: LinkRow;
  /** What the row was last painted from. */
  #look = '';
  #saveId: boolean;
  #savePw: boolean;
  /** The user wants the fields though an account is saved. */
  #retyping = false;
  /** The button that waits for its answer. */
  #pressed: HTMLButtonElement | null = null;

  constructor(row: LinkRow) {
    const template = $<HTMLTemplateElement>('linkRow').content.firstElementChild!;
    this.element = template.cloneNode(true) as HTMLElement;
    const parts = [...this.element.querySelectorAll<HTMLElement>('[data-part]')];
    this.#parts = Object.fromEntries(parts.map(part => [part.dataset.part, part])) as unknown as Parts;
    this.#row = row;
    this.#saveId = row.autoSupported;
    this.#savePw = row.autoSupported && (row.pwSaved || !row.uid);
    this.#name();
    this.#bindFields();
    this.#bindButtons();
    this.#bindSwitches();
  }

  update(row: LinkRow): void {
    const look = JSON.stringify([row, noteOf(row), stateOf(row), providersAt(row), savedAccount(row.social)]);
    if (look === this.#look) return;
    this.#look = look;
    this.#row = row;
    this.#paint();
  }

  showIcon(address: string): void {
    const icon = el('img');
    icon.src = address;
    icon.alt = '';
    this.#parts.logo.replaceChildren(icon);
  }

  #name(): void {
    const { id, label } = this.#row;
    const { logo, label: name, pick } = this.#parts;
    logo.textContent = label[0] ?? '?';
    name.textContent = label;
    name.id = `link-${id}`;
    this.element.setAttribute('aria-labelledby', name.id);
    pick.value = id;
    pick.ariaLabel = `${label} 선택`;
  }

  #paint(): void {
    const { state, note, advice } = this.#parts;
    const { text, tone } = stateOf(this.#row);
    state.textContent = text;
    state.className = `tag ${tone}`;
    note.textContent = noteOf(this.#row);
    advice.textContent = adviceOf(this.#row);
    // A row never grows: what finds no room in it is read by pointing at it.
    note.title = note.textContent;
    advice.title = advice.textContent;
    this.element.className = `link-row ${standingOf(this.#row)}`;
    this.element.classList.toggle('blank', !this.#row.uid && !this.#row.saved);
    this.#paintFields();
    this.#paintButtons();
    this.#paintSwitches();
  }

  // ---- the account ------------------------------------------------------------------------------------------

  #bindFields(): void {
    const { fields, user, pw, kept } = this.#parts;
    decoratePassword(user, '아이디');
    decoratePassword(pw);
    // Before its field, so that Tab leads from the id straight to the password.
    user.before(user.nextElementSibling!);
    fields.addEventListener('focusout', ({ relatedTarget }) => {
      if (!fields.contains(relatedTarget as Node | null)) this.#paintFields();
    });
    kept.addEventListener('click', () => {
      this.#retyping = true;
      this.#paintFields();
      user.focus();
      user.select();
    });
  }

  #paintFields(): void {
    if (this.#isTyping()) return;
    const { id, pwSaved, autoSupported, state, refused, idpwKept } = this.#row;
    const { fields, user, pw, kept, keptIcon, account, keptAs } = this.#parts;
    // One that was kept before the user logged in by Chrome is of no use there.
    const { uid, social } = autoSupported ? this.#row : { uid: '' };
    const isWrong = refused !== '' && state !== 'linked';
    const provided = savedAccount(social);
    // Whoever logs in with another site's account gets his own id back only when he asks for the fields.
    const ownId = social && !(this.#retyping && idpwKept) ? '' : uid;
    user.value = user.defaultValue = ownId;
    user.placeholder = provided || (autoSupported ? accountOf(id) : '직접 로그인만 가능');
    user.title = pw.title = autoSupported ? ACCOUNT_TITLE : '';
    account.textContent = social ? provided : uid;
    keptIcon.className = social ? `i way-${social}` : 'i i-check';
    const savedAs = social ? `${nameOf(social)} 로그인 저장됨` : '아이디 로그인 저장됨';
    // The user may have logged in by himself, with another one.
    keptAs.textContent = refused ? '맞지 않는 계정이 저장돼 있어요' : savedAs;
    const isKept = ownId ? idpwKept : pwSaved || provided !== '';
    pw.placeholder = isKept && !isWrong ? '저장됨' : autoSupported ? '비밀번호' : '';
    for (const control of fields.querySelectorAll('input, button')) {
      (control as HTMLInputElement).disabled = !autoSupported;
    }
    const asksNothing = Boolean(social || (uid && pwSaved)) && !isWrong && !this.#retyping;
    kept.hidden = !asksNothing;
    fields.hidden = asksNothing;
  }

  /** The user is in the fields, or has left something there that is not saved. */
  #isTyping(): boolean {
    const { fields, user, pw } = this.#parts;
    const isKnown = [user.defaultValue, this.#row.uid].includes(user.value.trim());
    return !isKnown || pw.value !== '' || fields.contains(document.activeElement);
  }

  // ---- logging in -------------------------------------------------------------------------------------------

  #bindButtons(): void {
    const { form, open } = this.#parts;
    form.addEventListener('submit', event => {
      event.preventDefault();
      this.#save();
    });
    open.addEventListener('click', () => this.#wait(open, logInDirectly(this.#row)));
  }

  #paintButtons(): void {
    const { save, open } = this.#parts;
    save.textContent = saveLabel(this.#row);
    save.title = saveTitle(this.#row);
    save.classList.toggle('quiet', this.#row.state === 'linked');
    const { busy, viaChrome } = this.#row;
    const pressed = this.#pressed;
    const taken = pressed !== null || isAtWork(this.#row);
    // While the login window is open, the button that has opened it brings it to the front.
    const isOpen = (button: HTMLElement) => busy && button === (viaChrome ? save : open);
    for (const button of [save, open]) {
      button.disabled = taken && pressed !== button && !isOpen(button);
      button.ariaBusy = String(pressed === button && !isOpen(button));
    }
    open.hidden = viaChrome;
    this.#paintWays(taken);
  }

  /** A button for each account of another site that this one takes. */
  #paintWays(taken: boolean): void {
    const { ways } = this.#parts;
    const offered = providersAt(this.#row);
    if (ways.childElementCount !== offered.length)
      ways.replaceChildren(...offered.map(way => this.#wayButton(way)));
    for (const [at, way] of offered.entries()) {
      const button = ways.children[at] as HTMLButtonElement;
      const name = nameOf(way);
      const isOwn = way === this.#row.social;
      button.title = isOwn ? `${name} 로그인 저장됨 · 눌러서 다시 로그인` : `${name}로 로그인`;
      button.ariaLabel = `${name}로 로그인`;
      button.ariaPressed = String(isOwn);
      button.ariaBusy = String(this.#pressed === button);
      button.disabled = taken && this.#pressed !== button;
    }
  }

  #wayButton(way: SocialProvider): HTMLButtonElement {
    const { user } = this.#parts;
    const button = el('button', 'btn quiet ico sm');
    button.type = 'button';
    button.append(el('i', `i way-${way}`));
    button.addEventListener('click', () =>
      this.#send(button, typed => {
        // It becomes the provider's account, not the site's.
        user.value = user.defaultValue;
        return logInByProvider(this.#row, way, typed);
      }),
    );
    return button;
  }

  #save(): Promise<void> {
    // Its switches rest while another site's account logs in there: whoever types a new login wants it kept.
    if (this.#row.social) this.#saveId = this.#savePw = true;
    return this.#send(this.#parts.save, typed => saveAndLogIn(this.#row, typed));
  }

  async #send(pressed: HTMLButtonElement, logIn: (typed: Typed) => Promise<boolean | null>): Promise<void> {
    const { user, pw } = this.#parts;
    const typed = { user: user.value.trim(), pw: pw.value, saveId: this.#saveId, savePw: this.#savePw };
    if (typed.user && typed.pw) {
      pw.value = '';
      // The fields stay until the site has taken the account.
      this.#retyping = true;
    }
    const done = await this.#wait(pressed, logIn(typed));
    if (done) this.#retyping = false;
    // What was in the way may be gone soon: then he only has to press again.
    if (done === null) pw.value ||= typed.pw;
    this.#paintFields();
  }

  async #wait<Answer>(pressed: HTMLButtonElement, request: Promise<Answer>): Promise<Answer> {
    this.#pressed = pressed;
    this.#paintButtons();
    const answer = await request;
    this.#pressed = null;
    this.#paintButtons();
    return answer;
  }

  // ---- what is kept -----------------------------------------------------------------------------------------

  #bindSwitches(): void {
    const { saveId, savePw, auto } = this.#parts;
    saveId.addEventListener('change', () => this.#keepId(saveId.checked));
    savePw.addEventListener('change', () => this.#keepPassword(savePw.checked));
    auto.addEventListener('change', () => this.#logInAlone(auto.checked));
  }

  #paintSwitches(): void {
    const { autoSupported, autoOn, pwSaved, social } = this.#row;
    const { saveId, savePw, auto } = this.#parts;
    saveId.checked = this.#saveId;
    savePw.checked = this.#savePw;
    auto.checked = autoSupported && autoOn;
    saveId.disabled = savePw.disabled = !autoSupported || Boolean(social);
    auto.disabled = !autoSupported || !(pwSaved || social);
  }

  async #keepId(on: boolean): Promise<void> {
    if (on) this.#saveId = true;
    else if (await this.#change({ saveId: false, savePw: false })) this.#saveId = this.#savePw = false;
    this.#paintSwitches();
  }

  async #keepPassword(on: boolean): Promise<void> {
    if (on) this.#saveId = this.#savePw = true;
    else if (await this.#change({ savePw: false })) this.#savePw = false;
    this.#paintSwitches();
  }

  async #logInAlone(auto: boolean): Promise<void> {
    const done = await this.#change({ auto });
    this.#paintSwitches();
    if (!done) return;
    const news = auto
      ? '쓸 때 로그인이 풀려 있으면 저장된 계정으로 다시 로그인해요.'
      : '자동 로그인을 껐어요. 풀리면 직접 로그인해 주세요.';
    toast([this.#row.label, ': ', news]);
  }

  async #change(choice: { saveId?: boolean; savePw?: boolean; auto?: boolean }): Promise<boolean> {
    const { ok, message } = await api.linkAccount(this.#row.id, choice);
    if (!ok) toast(message || '바꾸지 못했어요. 잠시 뒤 다시 시도해 주세요.');
    return ok;
  }
}
