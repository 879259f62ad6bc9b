/** As what the user pays value-added tax on what he resells. */
import type { ErpSettings } from '../../../contract/page.ts';
import { whenBack } from '../../frame/health.ts';
import { toast } from '../../frame/messages.ts';
import { $, api, atLogout } from '../../frame/state.ts';

type TaxType = NonNullable<ErpSettings['tax_type']>;

const TYPE_LABEL: Record<TaxType, string> = { general: '일반과세자', simple: '간이과세자' };
/** Of a retailer. */
const USUAL_RATE = '15';

const rate = () => $<HTMLInputElement>('taxRate');
const types = () => $('taxType').querySelectorAll('button');

export function erpTaxBind(): void {
  for (const button of types()) {
    button.addEventListener('click', () => erpTaxSave(button.value as TaxType));
  }
  rate().addEventListener('change', () => erpTaxSave('simple'));
  atLogout(() => {
    for (const button of types()) button.ariaPressed = 'false';
    $('taxRateRow').hidden = true;
    say('확인 중…');
  });
}

export async function erpTaxLoad(): Promise<void> {
  const reply = await api.erpTaxGet();
  if (reply.ok) return erpTaxPaint(reply.settings);
  say('불러오지 못했어요');
  whenBack(erpTaxLoad);
}

const say = (text: string) => ($('taxState').textContent = text);

function erpTaxPaint({ tax_type, simple_rate }: ErpSettings): void {
  for (const button of types()) button.ariaPressed = String(button.value === tax_type);
  $('taxRateRow').hidden = tax_type !== 'simple';
  if (document.activeElement !== rate()) rate().value = simple_rate || USUAL_RATE;
  say(tax_type ? '' : '미설정 — 부가세 0원으로 계산해요');
}

async function erpTaxSave(type: TaxType): Promise<void> {
  const typed = type === 'simple' ? rate().value.trim() : USUAL_RATE;
  if (!/^\d{1,3}(\.\d{1,2})?$/.test(typed)) {
    say('부가가치율은 숫자(0~100)만 넣어 주세요');
    return;
  }
  const reply = await api.erpTaxSet(type, typed);
  if (!reply.ok) {
    say(reply.message || '저장하지 못했어요');
    return;
  }
  erpTaxPaint(reply.settings);
  toast(`${TYPE_LABEL[type]}로 저장했어요.`);
}
