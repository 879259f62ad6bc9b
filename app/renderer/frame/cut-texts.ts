/** A text that is cut off can be read whole at the pointer. What has a tooltip of its own keeps it. */

const given = new WeakSet<Element>();

const isCut = (element: HTMLElement) => {
  if (element.scrollWidth <= element.clientWidth && element.scrollHeight <= element.clientHeight + 1)
    return false;
  const { textOverflow, webkitLineClamp } = getComputedStyle(element);
  return textOverflow === 'ellipsis' || webkitLineClamp !== 'none';
};

const textOf = (element: HTMLElement) =>
  element instanceof HTMLInputElement ? element.value : element.innerText.trim();

export function bindCutTexts(): void {
  document.addEventListener('pointerover', ({ target }) => {
    for (let element = target as HTMLElement | null; element; element = element.parentElement) {
      if (element.title && !given.has(element)) return;
      if (isCut(element)) {
        element.title = textOf(element);
        given.add(element);
        return;
      }
      if (given.delete(element)) element.title = '';
    }
  });
}
