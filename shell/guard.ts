/** Whoever has so long an address has it to keep the program busy: the browser tells it again and again. */
const LONGEST = 100_000;

/** Put into every frame before its own scripts, which see nothing of it. */
export const guardScript = `(${guard})(${LONGEST});`;

declare const navigation: EventTarget | undefined;

function guard(longest: number) {
  // The browser ends at an answer to a frame that is no more. One that listens for its own end stays half a second longer.
  if (window !== top) addEventListener('pagehide', () => {});
  navigation?.addEventListener('navigate', event => {
    const { url } = (event as Event & { destination: { url: string } }).destination;
    if (url.length > longest) event.preventDefault();
  });
}
