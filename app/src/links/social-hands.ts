/** What is done inside pages that offer a login with another site's account. They travel there as `form-hands.ts` do. */
import type { eyes } from './form-hands.ts';

type Eyes = ReturnType<typeof eyes>;

/**
 * Presses the button of a provider, by its selector where one is known, else by what it says or, if it only shows a
 * picture, by what it is called. Answers with its words or its name; null when there is none.
 */
export const pressProvider = (
  { see, labelOf, CONTROLS }: Eyes,
  name: string,
  selector: string,
): string | null => {
  const wanted = new RegExp(name, 'i');
  const logsIn = /로그인|시작|계속|연결|log ?in|sign ?in|start|continue/i;
  /** Paying, asking and sharing are other businesses. */
  const others = /페이|톡|채널|상담|공유|문의|pay\b|talk|channel|share/i;
  const saysOf = (control: HTMLElement) =>
    [labelOf(control), ...[...control.querySelectorAll('img')].map(({ alt }) => alt)].join(' ').trim();
  const calledOf = (control: HTMLElement) =>
    `${control.id} ${control.className} ${control.getAttribute('href') ?? ''} ${control.getAttribute('onclick') ?? ''}`;

  const controls = see<HTMLElement>(selector || CONTROLS).map(control => ({
    control,
    says: saysOf(control),
  }));
  const named = controls.filter(({ says }) => wanted.test(says) && !others.test(says) && says.length < 40);
  const pictures = controls.filter(
    ({ control, says }) => !/\p{L}/u.test(says) && wanted.test(calledOf(control)),
  );
  const told = named.find(({ says }) => logsIn.test(says)) ?? named[0] ?? pictures[0];
  const found = selector ? controls[0] : told;
  if (!found) return null;
  const { control, says } = found;
  control.click();
  return says || `${control.id} ${control.className}`.trim();
};

/**
 * Chooses the user's account among those that Kakao remembers. Whoever has saved none is logged in only where there
 * is no choice: the site would belong to somebody else's account for good.
 */
export const chooseKakaoAccount = ({ see }: Eyes, user: string): 'chosen' | 'many' | 'none' => {
  const wanted = user.toLowerCase();
  const textOf = (element: HTMLElement) => element.innerText.trim().toLowerCase();
  const entries = see<HTMLElement>('a, button, [role=button], li').filter(element => {
    const text = textOf(element);
    return /@|\*\*/.test(text) && text.length < 120 && !/새로운\s*계정|다른\s*계정/.test(text);
  });
  const innermost = entries.filter(entry => !entries.some(other => other !== entry && entry.contains(other)));

  /** As the address is shown, stars stand for any of its letters, but never for the first. */
  const fits = (shown: string) => {
    const pattern = shown.replace(/[^\p{L}\d*]/gu, '\\$&').replace(/\*+/g, '.*');
    return /^[^*]+\*/.test(shown) && new RegExp(`^${pattern}$`).test(wanted);
  };
  const isMasked = (text: string) => {
    const words = text.split(/\s+/);
    const addresses = words.filter(word => word.includes('@'));
    // Beside an address stands its owner's name, with stars of its own.
    return (addresses.length ? addresses : words).some(fits);
  };
  const whole = innermost.find(entry => wanted && textOf(entry).includes(wanted));
  const masked = innermost.filter(entry => isMasked(textOf(entry)));
  const own = whole ?? (masked.length === 1 ? masked[0] : undefined);
  const entry = own ?? (innermost.length === 1 ? innermost[0] : undefined);
  if (!entry) return innermost.length ? 'many' : 'none';
  (entry.closest<HTMLElement>('a, button, [role=button]') ?? entry).click();
  return 'chosen';
};

/** What of the text in sight fits the pattern, or nothing. */
export const findText = (_: Eyes, pattern: string) =>
  new RegExp(pattern, 'i').exec(document.body?.innerText ?? '')?.[0] ?? '';
