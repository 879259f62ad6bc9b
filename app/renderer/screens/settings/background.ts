/** How the program looks for profitable products by itself. What it cannot do yet is not offered. */
import type { LiveScanState } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { paintScan } from '../../frame/scan-status.ts';
import { $, api } from '../../frame/state.ts';

interface Switch {
  /** Answers what holds from now on, or nothing when it failed. */
  turn(on: boolean): Promise<boolean | undefined>;
  on: string;
  off: string;
  ms: number;
}

const painted = (state: LiveScanState | null) => {
  paintScan(state);
  return state;
};

const SWITCHES: Record<string, Switch> = {
  liveScan: {
    turn: async on => painted(await api.scanSet(on))?.on,
    on: '실시간 수익 탐지를 켰어요. 잠시 뒤 시작해요.',
    off: '실시간 수익 탐지를 껐어요.',
    ms: 3000,
  },
  liveScanMine: {
    turn: async on => painted(await api.scanMine(on))?.mine,
    on: '설정한 판매량·수익 기준으로 탐지해요.',
    off: '기준 없이 수익이 나는 상품을 무작위로 탐지해요.',
    ms: 3500,
  },
  autoLite: {
    turn: async autoLite => (await api.setPrefs({ autoLite }))?.autoLite,
    on: '1차 기준 통과 상품만 자세히 수집해요.',
    off: '모든 상품의 데이터를 다 수집해요.',
    ms: 3000,
  },
};

export function bindBackground(): void {
  for (const [id, { turn, on, off, ms }] of Object.entries(SWITCHES)) {
    const box = $<HTMLInputElement>(id);
    box.addEventListener('change', async () => {
      const holds = await turn(box.checked);
      box.checked = holds ?? !box.checked;
      if (holds !== undefined) toast(holds ? on : off, ms);
    });
  }
}

export async function offerBackground(): Promise<void> {
  const [scan, auto] = await Promise.all([api.scanState(), api.autoGet()]);
  paintScan(scan);
  $('scanBox').hidden = !scan;
  $('autoBox').hidden = !auto;
}
