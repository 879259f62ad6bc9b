/**
 * Two lists of options, the second filled from what is kept for the entry that is pressed in the first. Sent along as
 * its own text.
 */
export const choose = (script: HTMLScriptElement) => {
  const place = script.parentElement!;
  const [first, second] = [...place.querySelectorAll(':scope>p+ul')];
  const kept = place.querySelectorAll('template');
  for (const [index, entry] of [...first!.children].entries()) {
    entry.addEventListener('click', event => {
      event.preventDefault();
      second!.replaceChildren(kept[index]!.content.cloneNode(true));
    });
  }
};
