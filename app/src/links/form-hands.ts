/**
 * What is done inside a page with a login form. Each function travels there as its own source text, together with
 * `eyes`, whose findings are the first thing that it is given. They run where the page's own scripts can't reach.
 */

/**
 * `id`: only the id, where it is asked first. `elsewhere`: on a page where this login has no business. `taken`: its
 * visitor is at it himself.
 */
export type Typed = 'filled' | 'id' | 'elsewhere' | 'no form' | 'taken';

export interface How {
  /** The page may ask for the id first. */
  idFirst?: boolean;
  /** What its visitor keeps: what he types or corrects, whatever stands there, or that and what he has emptied. */
  spares?: 'typed' | 'filled' | 'touched';
}

export const eyes = () => {
  const shown = (element: Element) => {
    const { width, height, right, bottom } = element.getBoundingClientRect();
    const inSight = width > 1 && height > 1 && right + scrollX > 0 && bottom + scrollY > 0;
    return inSight && element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
  };
  const world = globalThis as unknown as { typedInto?: HTMLInputElement[] };
  return {
    shown,
    /** What matches and can be seen. */
    see: <E extends HTMLElement = HTMLInputElement>(selector: string, within: ParentNode = document) =>
      [...within.querySelectorAll<E>(selector)].filter(shown),
    labelOf: (element: HTMLElement) => {
      const { value, alt } = element as HTMLInputElement;
      return (element.innerText || value || alt || element.ariaLabel || element.title || '').trim();
    },
    /** The fields that hold the login; remembered as long as the document lives. */
    typedInto: (world.typedInto ??= []),
    CONTROLS:
      'button, a, [role=button], [role=tab], input[type=submit], input[type=button], input[type=image]',
  };
};
type Eyes = ReturnType<typeof eyes>;

/**
 * Types a login as a hand would: some sites ignore what a script puts into their fields. Where it runs is known only
 * here and now: a page can give way to another one while the script is on its way.
 */
export const typeLogin = (
  { shown, see, labelOf, typedInto, CONTROLS }: Eyes,
  hosts: readonly string[],
  user: string,
  pw: string,
  { idFirst, spares }: How,
): Typed => {
  const isOurs = ({ protocol, hostname }: URL | Location) =>
    protocol === 'https:' && hosts.includes(hostname);
  const around = [...location.ancestorOrigins].map(origin => new URL(origin));
  if (![location, ...around].every(isOurs)) return 'elsewhere';

  const TEXT = 'input:not([type]), input[type=text], input[type=email], input[type=tel], input[type=number]';
  const about = ({ id, name, placeholder, autocomplete }: HTMLInputElement) =>
    `${id} ${name} ${placeholder} ${autocomplete}`;

  /** Wherever one of its buttons may send it. Old forms name a script there, which runs in this very page. */
  const staysHere = (form: HTMLFormElement | null) => {
    const senders = form ? [form, ...form.elements, ...form.querySelectorAll('[type=image]')] : [];
    return senders
      .map(sender => sender.getAttribute('action') ?? sender.getAttribute('formaction') ?? '')
      .map(address => (address ? URL.parse(address, document.baseURI) : location))
      .every(address => address?.protocol === 'javascript:' || (address && isOurs(address)));
  };

  /** A hand would find it: large enough, not transparent, neither clipped away nor under something else. */
  const isInReach = (field: HTMLInputElement) => {
    let opacity = 1;
    for (let at: Element | null = field; at; at = at.parentElement)
      opacity *= Number(getComputedStyle(at).opacity);
    field.scrollIntoView({ block: 'center', inline: 'nearest', behavior: 'instant' });
    const { x, y, width, height } = field.getBoundingClientRect();
    const hit = (share: number) => document.elementFromPoint(x + width * share, y + height / 2);
    // The words in an empty field are a label that lies over it, at times.
    const isField = (element: Element | null) =>
      element === field || [...(field.labels ?? [])].some(label => label.contains(element));
    return opacity > 0.2 && width > 20 && height > 8 && [0.1, 0.5, 0.9].some(share => isField(hit(share)));
  };

  const isAfter = (one: Node, other: Node) =>
    Boolean(one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING);

  /** A mall that lets its member go asks for the same two things, and may call its page so in any place over them. */
  const isUnderFarewell = (field: HTMLInputElement) => {
    const FAREWELL = /탈\s*퇴/;
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (texts.nextNode() && isAfter(texts.currentNode, field)) {
      const { nodeValue, parentElement } = texts.currentNode;
      if (FAREWELL.test(nodeValue!) && shown(parentElement!)) return true;
    }
    const pictures = see<HTMLImageElement>('img').filter(picture => isAfter(picture, field));
    return [document.title, ...pictures.map(({ alt }) => alt)].some(text => FAREWELL.test(text));
  };

  /** Whoever signs up or leaves a mall types a password, too: what a form is for stands over it and on its button. */
  const isToLogIn = (field: HTMLInputElement) => {
    const LOGIN = /로그인|log ?in|sign ?in|登 ?录/i;
    const OTHER = /가입|탈퇴|주문.{0,4}조회|비밀번호\s*(변경|재설정)|sign ?up|create.{0,4}account/i;
    const tells = (text: string) => LOGIN.test(text) || OTHER.test(text);
    const saysOf = (element: HTMLElement) => labelOf(element) || element.querySelector('img')?.alt || '';
    const headings = see<HTMLElement>('h1, h2, h3, h4, legend, [role=heading]')
      .filter(heading => isAfter(heading, field))
      .map(saysOf);

    const leadsAway = 'a[href]:not([href^="#"], [href^="javascript:"])';
    const buttons = see<HTMLElement>(CONTROLS, field.form ?? document).filter(
      button => isAfter(field, button) && !button.matches(leadsAway),
    );
    const senders = buttons.filter(button =>
      button.matches('[type=submit], [type=image], button:not([type])'),
    );
    const sender = (senders.length ? senders : buttons).map(saysOf).find(text => text) ?? '';
    if (!LOGIN.test(sender) && isUnderFarewell(field)) return false;
    const button = [...senders, ...buttons].map(saysOf).find(tells) ?? '';
    const says = `${headings.findLast(tells) ?? ''} ${button}`;
    return LOGIN.test(says) || !OTHER.test(says);
  };

  const loginOf = (password: HTMLInputElement) => {
    const form = password.form ?? document;
    const texts = see(TEXT, form).filter(field => isAfter(field, password));
    // Guests look up an order with its number and a password; members choose a new password by typing it twice.
    const others = /order|ord_?no|주문|new-password|one-time-code/i;
    const isLogin =
      see('input[type=password]', form).length === 1 &&
      ![...texts, password].some(field => others.test(about(field))) &&
      isToLogIn(password);
    const id = texts.at(-1);
    const isSafe = staysHere(password.form) && [id, password].every(field => !field || isInReach(field));
    return isLogin && (id || idFirst) && isSafe ? { id, password } : null;
  };

  const write = (field: HTMLInputElement, text: string) => {
    if (field.value === text) return true;
    field.focus();
    field.select();
    for (const key of text) {
      const press = (type: string) =>
        field.dispatchEvent(
          new KeyboardEvent(type, { key, bubbles: true, cancelable: true, composed: true }),
        );
      press('keydown');
      press('keypress');
      if (document.activeElement !== field) return false;
      document.execCommand('insertText', false, key);
      press('keyup');
    }
    field.dispatchEvent(new Event('change', { bubbles: true }));
    return true;
  };

  /** While a page still loads its pictures, its visitor may have begun. Some fill in an id by themselves. */
  const isTyped = (field: HTMLInputElement) =>
    field === document.activeElement || field.matches(':user-valid, :user-invalid');
  const isTaken = (field: HTMLInputElement, text: string) => {
    if (!spares || field.value === text) return false;
    const wasFilled = typedInto.includes(field);
    if (field.value === '') return spares === 'touched' && wasFilled;
    return spares !== 'typed' || wasFilled || isTyped(field);
  };

  const passwords = see('input[type=password]');
  const login = passwords.map(loginOf).find(found => found !== null);
  if (login) {
    const { id, password } = login;
    if ((id && isTaken(id, user)) || isTaken(password, pw)) return 'taken';
    if (id && !write(id, user)) return 'no form';
    if (!write(password, pw)) return 'no form';
    typedInto.splice(0, 2, ...(id ? [id, password] : [password]));
    return 'filled';
  }
  const id = see(TEXT).find(field => /login|user|member|email|아이디|이메일/i.test(about(field)));
  if (!idFirst || passwords.length || !id) return 'no form';
  if (isTaken(id, user)) return 'taken';
  // The page may spell it in its own way.
  if (typedInto.includes(id) && id.value !== '') return 'id';
  if (!isToLogIn(id) || !isInReach(id) || !write(id, user)) return 'no form';
  typedInto.splice(0, 2, id);
  return 'id';
};

/** Some pages empty their fields once more after they have loaded, or put new ones in their place. */
export const keepsLogin = ({ typedInto }: Eyes): boolean =>
  typedInto.length > 0 && typedInto.every(({ isConnected, value }) => isConnected && value !== '');

/** Ticks the box that makes a login last, but not once more when its visitor has taken that back. */
export const tickStayLoggedIn = ({ shown, see }: Eyes) => {
  const world = globalThis as unknown as { ticked?: WeakSet<Element> };
  const words =
    /로그인\s*(상태)?\s*유지|자동\s*로그인|간편로그인 정보 저장|(keep|stay).{0,10}(logged|signed) in|remember me|记住|自动登录/i;
  const says = (text?: string | null) => Boolean(text && text.length < 40 && words.test(text));
  const free = document.querySelectorAll<HTMLInputElement>('[type=checkbox]:not(:checked):not(:disabled)');
  const box = [...free].find(({ labels, ariaLabel, title, parentElement }) =>
    says(labels?.[0]?.innerText || ariaLabel || title || parentElement?.innerText),
  );
  const target = box
    ? [box, box.labels?.[0]].find(element => element && shown(element))
    : see('[role=checkbox][aria-checked=false]').find(one => says(one.innerText || one.ariaLabel));
  if (!target || world.ticked?.has(target)) return;
  (world.ticked ??= new WeakSet()).add(target);
  target.click();
};

/** Presses the control with that selector (`#next`, `.next`, `[next]`) or with a text of that pattern. */
export const pressControl = ({ see, labelOf, typedInto, CONTROLS }: Eyes, what: string): boolean => {
  // Somebody else has led on from the id already: the same button would now send an empty password.
  const isIdAlone = typedInto.length > 0 && typedInto.at(-1)!.type !== 'password';
  if (isIdAlone && see('input[type=password]').length) return true;
  const control = /^[#.[]/.test(what)
    ? see(what)[0]
    : see(CONTROLS).find(element => new RegExp(what, 'i').test(labelOf(element)));
  if (!control || control.matches(':disabled')) return false;
  control.click();
  return true;
};

/** Presses the button that belongs to the typed login. False when there is none yet that works. */
export const submitLogin = ({ see, labelOf, typedInto, CONTROLS }: Eyes): boolean => {
  const password = typedInto.at(-1);
  if (!password?.isConnected) return false;

  // Before a page's own script is at work, the browser would send the password as a part of the address.
  let tooEarly = false;
  addEventListener('submit', event => {
    if (event.defaultPrevented || (event.target as HTMLFormElement).method !== 'get') return;
    event.preventDefault();
    tooEarly = true;
  });

  const otherWays =
    /카카오|네이버|애플|구글|페이스북|토스|페이코|kakao|naver|apple|google|facebook|toss|payco|qr|passkey|패스키|비회원|가입|찾기|유지|자동|간편|인증/i;
  const ranks = [
    (button: HTMLButtonElement) => /^(로그인|로그인하기|log ?in|sign ?in|登 ?录)$/i.test(labelOf(button)),
    (button: HTMLButtonElement) => button.matches('[type=submit], [type=image], button:not([type])'),
    (button: HTMLButtonElement) => /로그인|log ?in|sign ?in|登 ?录/i.test(labelOf(button)),
  ];
  const buttonIn = (place: ParentNode) => {
    const buttons = see<HTMLButtonElement>(CONTROLS, place).filter(
      button =>
        !button.disabled &&
        !otherWays.test(labelOf(button)) &&
        password.compareDocumentPosition(button) & Node.DOCUMENT_POSITION_FOLLOWING,
    );
    return ranks.map(fits => buttons.find(fits)).find(found => found);
  };
  const button = (password.form && buttonIn(password.form)) || buttonIn(document);
  button?.click();
  return button !== undefined && !tooEarly;
};

export interface FormState {
  url: string;
  hasPassword: boolean;
  /** What the page says of a login that it has refused, or always says. */
  errors: string[];
  /** The same of an account that is locked. */
  locks: string[];
  /** The form itself does not let the typed login go, as with an id that should be an e-mail address. */
  heldBack: boolean;
  /** What the page wants besides id and password, in its own words. */
  extra: string;
}

/** Nothing while the page is empty: between the form and what follows it, many sites pass through such pages. */
export const readFormState = ({ see, typedInto }: Eyes, wrong: string, locked: string): FormState | null => {
  const text = document.body?.innerText.trim() ?? '';
  if (document.readyState === 'loading' || (!text && !see('input, img').length)) return null;
  const linesWith = (words: string) => text.split('\n').filter(line => new RegExp(words, 'i').test(line));
  const moreSteps =
    /인증\s*번호|본인\s*(인증|확인)|(추가|2단계|이메일|휴대폰)\s*인증|새로운\s*(기기|환경)|\bOTP\b|verification code|two.factor|验证码/i;
  return {
    url: location.href,
    hasPassword: see('input[type=password]').length > 0,
    errors: linesWith(wrong),
    locks: linesWith(locked),
    // Fields that were emptied after the sending say nothing, nor do those of a form that asks for no such check.
    heldBack: typedInto.some(
      field =>
        field.isConnected && field.value !== '' && field.form?.noValidate === false && !field.checkValidity(),
    ),
    extra: moreSteps.exec(text)?.[0] ?? '',
  };
};
