/**
 * Put into every page. The browser's own shortcuts do nothing in the program: they would open its windows and pages,
 * or reload, print, save or close the program as if it were a web page.
 */

let developing = false;

/** Whoever develops the program keeps the browser's tools for it. Called before the first page is there. */
export const keepDeveloperKeys = () => {
  developing = true;
};

/** With `browserKeys` the page itself does what these keys do in a browser. */
export const keysScript = (browserKeys = false) => `(${guardKeys})(${developing}, ${browserKeys});`;

declare const __tell: (message: string) => void;
declare const navigation: { canGoBack: boolean; canGoForward: boolean };

function guardKeys(developing: boolean, browserKeys: boolean) {
  const TOOLS = /^(Key[CIJ]|F12)$/;
  const ALONE = /^(F1|F5|F7|F12)$/;
  const WITH_CTRL = /^(Key[DEHJKLNOPRSTUW]|F4|F5)$/;
  const WITH_CTRL_AND_SHIFT = /^(Key[ABCIMQ]|Delete)$/;
  const isBrowsers = ({ code, ctrlKey, metaKey, shiftKey }: KeyboardEvent) => {
    const ctrl = ctrlKey || metaKey;
    if (developing && TOOLS.test(code) && ctrl === shiftKey) return false;
    if (!ctrl) return ALONE.test(code) || (shiftKey && code === 'Escape');
    return WITH_CTRL.test(code) || (shiftKey && WITH_CTRL_AND_SHIFT.test(code));
  };

  // A frame within the page can reload only itself.
  const reload = () => (window === top ? location.reload() : __tell('{"name":"shell:reload"}'));
  const actionOf = ({ code, ctrlKey, altKey }: KeyboardEvent) => {
    if (code === 'F5' || (ctrlKey && code === 'KeyR')) return reload;
    if (ctrlKey && code === 'KeyP') return () => print();
    if (altKey && code === 'ArrowLeft' && navigation.canGoBack) return () => history.back();
    if (altKey && code === 'ArrowRight' && navigation.canGoForward) return () => history.forward();
  };

  const pressed = (event: KeyboardEvent) => {
    const act = browserKeys && actionOf(event);
    if (act || isBrowsers(event)) event.preventDefault();
    if (!act) return;
    event.stopImmediatePropagation();
    act();
  };
  addEventListener('keydown', pressed, true);
}
