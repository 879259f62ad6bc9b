import type { APP } from './marks/every-page.ts';

/** In a page of KREAM: asks the program that draws it to show another address, without a reload. */
export const glideTo = (path: string, { root, router }: typeof APP) => {
  const at = router
    .split('.')
    .reduce(
      (inner, key) => (inner as Record<string, unknown> | undefined)?.[key],
      document.querySelector(root) as unknown,
    ) as { push?: (to: string) => void } | undefined;
  if (!at?.push) return false;
  at.push(path);
  return true;
};
