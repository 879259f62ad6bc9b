/** A new job, with the list pages of the old one. */
import type { ListPage } from '../../contract/page.ts';
import type { AutoJob } from './parts.ts';

/** The list page as before it was read. */
export const unread = ({ url, memo }: Pick<ListPage, 'url' | 'memo'>): ListPage => ({
  url,
  memo,
  status: 'wait',
  found: 0,
});

export const blankJob = (urls: ListPage[] = []): AutoJob => ({
  v: 2,
  id: '',
  status: 'idle',
  urls,
  cur: { u: 0 },
  seen: [],
  queue: [],
  items: [],
  current: null,
  lane: { kream: 0, poizon: 0 },
  counts: {
    found: 0,
    checked: 0,
    no_model: 0,
    stage1_pass: 0,
    stage2_pass: 0,
    notify: 0,
    stage2_wait: 0,
    failed: 0,
  },
  stage: '',
  stop: null,
  off: { kream: null, poizon: null },
  started_at: '',
  updated_at: '',
  resumable: false,
  log: [],
  round: 1,
  rest_until: null,
  rest_kind: null,
  work_from: null,
  wait: {},
  hard: {},
  src_lanes: [],
  aged: false,
});
