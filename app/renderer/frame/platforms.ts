/** The platform picker: one dialog, in which a mall is opened or several are chosen for a job. */
import { type MallChoice, ORDER_MALLS } from '../../contract/page.ts';
import { showDialog } from './dialog.ts';
import { hostOf } from './malls.ts';
import { showMsg, toast } from './messages.ts';
import { go } from './navigation.ts';
import { type MallPick, screens } from './screen.ts';
import { openSite } from './site-view.ts';
import { uncoverAuto } from './slot.ts';
import { $, api, el, S } from './state.ts';

export type PickerTarget = 'site' | 'auto' | 'finder' | 'stock' | 'erp';

interface Mall {
  id: string;
  label: string;
  group: string;
  url?: string;
  /** Why it cannot be picked. */
  off?: string;
}

interface Mode {
  title: string;
  note: string;
  malls(): Mall[] | Promise<Mall[]>;
  /** The view's present address, to mark its mall. */
  here?(): string;
  /** Opens one mall. A mode without it chooses several. */
  open?(mall: Required<Mall>): void;
  /** Offers to choose all at once. */
  all?: true;
}

const OPEN = '소싱 플랫폼 고르기';
const ASK = '조회 플랫폼 고르기';

const MODES: Record<PickerTarget, Mode> = {
  site: {
    title: OPEN,
    note: '상품을 찾아 시세 아이콘을 누르면 오른쪽에 결과가 나와요.',
    malls: () => platforms,
    here: () => S.siteUrl,
    open: ({ url }) => openSite(url),
  },
  auto: {
    title: OPEN,
    note: '소싱할 목록 페이지를 연 뒤 [추가]를 누르세요. 다음 소싱 플랫폼도 같은 방법으로 추가하면, 추가한 링크 순서대로 자동 소싱해요.',
    malls: () => platforms.map(mall => ({ ...mall, off: mall.auto ? '' : '자동 준비 중' })),
    here: () => $<HTMLInputElement>('autoUrl').value,
    open: openInAuto,
  },
  finder: {
    title: ASK,
    note: '최저가를 찾을 소싱 플랫폼을 눌러서 고르세요(다시 누르면 빠져요). 고른 플랫폼에서만 찾아요.',
    malls: async () =>
      (await screens.finder!.pick!.malls!()).map(mall => ({ ...mall, group: groupOf(mall) })),
    all: true,
  },
  stock: {
    title: ASK,
    note: '아래 소싱 플랫폼의 상품 상세 주소를 붙여 넣으면 사이즈별 재고를 조회해요. 플랫폼을 누르면 개별 상품 소싱 화면에서 열려요.',
    malls: () => api.stockPlatforms(),
    open: ({ url }) => {
      go('sourcing');
      openSite(url);
    },
  },
  erp: {
    title: '수집 플랫폼 고르기',
    note: '주문내역을 모을 쇼핑몰을 눌러서 고르세요(다시 누르면 빠져요). 고른 뒤 창을 닫고 [주문수집]을 누르면 고른 쇼핑몰을 차례로 수집해요. 먼저 [플랫폼 로그인]에서 그 쇼핑몰에 로그인해 두어야 해요.',
    malls: () =>
      platforms
        .filter(({ label }) => !/kream|poizon/i.test(label))
        .map(mall => ({
          ...mall,
          // The orders of GRAND STAGE stand in ABC-Mart's list.
          off: ['grandstage', ...ORDER_MALLS].includes(mall.id) ? '' : '준비 중',
        })),
  },
};

/** Asked for once; an empty answer is asked for again at the next opening. */
let platforms: MallChoice[] = [];

export function bindPlatforms(): void {
  for (const button of document.querySelectorAll<HTMLElement>('[data-plat]')) {
    button.addEventListener('click', () => openPlat(button.dataset.plat as PickerTarget));
  }
  $('platClose').addEventListener('click', closePlat);
}

export async function loadPlatforms(): Promise<void> {
  if (platforms.length === 0) platforms = await api.platforms();
}

async function openPlat(target: PickerTarget): Promise<void> {
  await loadPlatforms();
  const mode = MODES[target];
  const malls = await mode.malls();
  $('platTitle').textContent = mode.title;
  $('platNote').textContent = mode.note;
  $('platAllBox').hidden = !mode.all;
  $('platFoot').hidden = !mode.all;

  const chips = new Map(malls.map(mall => [mall, chipOf(mall)]));
  if (mode.open) offerToOpen(mode, chips);
  else offerToChoose(screens[target]!.pick!, chips);
  fillGroups(chips);
  showDialog('platModal', true);
  $('platGroups').querySelector<HTMLElement>('button:enabled')?.focus();
}

const closePlat = () => showDialog('platModal', false);

/** The heading under which the picker shows that mall. */
export function groupOf({ id, label }: { id: string; label: string }): string {
  return platforms.find(mall => mall.id === id || mall.label === label)?.group ?? '기타';
}

/** Where the picker has that heading. */
export function placeOf(group: string): number {
  const at = platforms.findIndex(mall => mall.group === group);
  return at < 0 ? platforms.length : at;
}

// ---- its chips --------------------------------------------------------------------------------------------

type Chips = Map<Mall, HTMLButtonElement>;

function chipOf({ label, off }: Mall): HTMLButtonElement {
  const chip = el('button', 'mall', label);
  chip.type = 'button';
  chip.disabled = Boolean(off);
  if (off) chip.append(el('small', '', off));
  return chip;
}

function fillGroups(chips: Chips): void {
  const groups = Map.groupBy(chips, ([{ group }]) => group);
  $('platGroups').replaceChildren(
    ...[...groups].map(([group, members]) => {
      const section = el('section');
      const row = el('div', 'malls');
      row.append(...members.map(([, chip]) => chip));
      section.append(el('h3', '', group), row);
      return section;
    }),
  );
}

function offerToOpen({ open, here }: Mode, chips: Chips): void {
  const host = hostOf(here?.() ?? '');
  for (const [mall, chip] of chips) {
    if (host && hostOf(mall.url!) === host) chip.ariaCurrent = 'true';
    chip.addEventListener('click', () => {
      closePlat();
      open!(mall as Required<Mall>);
    });
  }
}

/** The choice belongs to the screen; the picker changes it in place. */
function offerToChoose({ chosen, changed }: MallPick, chips: Chips): void {
  const all = $<HTMLInputElement>('platAll');
  const paint = () => {
    let count = 0;
    for (const [{ id }, chip] of chips) {
      chip.ariaPressed = String(chosen.has(id));
      if (chosen.has(id)) count++;
    }
    all.checked = count > 0 && count === chips.size;
    all.indeterminate = count > 0 && count < chips.size;
    $('platCount').textContent = `(${count}/${chips.size})`;
  };
  const choose = (malls: Iterable<Mall>, on: (id: string) => boolean) => {
    for (const { id } of malls) {
      if (on(id)) chosen.add(id);
      else chosen.delete(id);
    }
    paint();
    changed();
  };
  for (const [mall, chip] of chips) {
    chip.addEventListener('click', () => choose([mall], id => !chosen.has(id)));
  }
  all.onchange = () => choose(chips.keys(), () => all.checked);
  paint();
}

async function openInAuto({ label, url }: Mall): Promise<void> {
  const reply = await api.autoGo(url!);
  if (!reply.ok) return showMsg('autoUrlMsg', reply.message || '열지 못했어요.');
  uncoverAuto();
  toast(`${label}(으)로 이동했어요. 원하는 목록 페이지를 연 뒤 [추가]를 눌러 주세요.`, 6000);
}
