/** Which brands a run gathers. They are kept with the fees, and saved without what the settings hold unsaved. */
import { change } from '../../../contract/change.ts';
import { whenBack } from '../../frame/health.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $, api, atLogout, S } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { savedFees } from '../settings/fee-form.ts';
import { ensureFees } from '../settings/fees.ts';
import { isOpen, openPanel } from './panels.ts';

const LISTS = { include: 'brInclude', exclude: 'brExclude' } as const;
const field = (list: keyof typeof LISTS) => $<HTMLTextAreaElement>(LISTS[list]);

/** What the fields were filled with. What the user types stays until something else is saved. */
let filledWith: NonNullable<typeof S.fees>['brands'] = null;

export function bindBrandPanel(): void {
  $('btnBrand').addEventListener('click', () => openBrandPanel(!isOpen('brandPanel')));
  $('brClose').addEventListener('click', () => {
    openBrandPanel(false);
    $('btnBrand').focus();
  });
  $('brandPanel').addEventListener('submit', event => {
    event.preventDefault();
    void save();
  });
  atLogout(() => {
    openBrandPanel(false);
    fill(null);
  });
}

export function openBrandPanel(open: boolean): void {
  if (open === isOpen('brandPanel')) return;
  showMsg('brMsg');
  openPanel('brandPanel', open);
  if (open) void load().then(() => field('include').focus());
}

async function load(): Promise<void> {
  await ensureFees();
  // They may have been out of reach when the fees were not.
  if (S.fees && !S.fees.brands) {
    const known = S.fees;
    const reply = await api.feesGet();
    if (reply.ok) change(known, { brands: reply.brands });
  }
  fill();
  if (S.fees?.brands) return showMsg('brMsg');
  showMsg('brMsg', '설정을 불러오지 못했어요.');
  whenBack(load);
}

/** What could not be read must not be written over. */
function fill(brands = S.fees?.brands ?? null): void {
  for (const list of ['include', 'exclude'] as const) {
    if (brands !== filledWith) field(list).value = brands?.[list].join(', ') ?? '';
    field(list).disabled = !brands;
  }
  $<HTMLButtonElement>('brSave').disabled = !brands;
  filledWith = brands;
}

async function save(): Promise<void> {
  if (!S.fees) return;
  showMsg('brMsg');
  const brands = { include: field('include').value, exclude: field('exclude').value };
  const reply = await whileBusy('brSave', api.feesSave({ ...savedFees(S.fees), brands }));
  if (!reply.ok) return showMsg('brMsg', reply.message || '저장하지 못했어요.');
  fill();
  openBrandPanel(false);
  toast('브랜드 설정을 저장했어요.');
}
