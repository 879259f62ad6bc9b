// Runs before anything is drawn. The login view, with which every start begins, is shown as it is written while the
// page's script is still being read: in the user's theme, and not at all where it has to change first.
(() => {
  const recall = (/** @type {string} */ key) => {
    try {
      return localStorage.getItem(key);
    } catch {
      return null;
    }
  };
  const root = document.documentElement;
  if (recall('jw.theme') === 'dark') root.dataset.theme = 'dark';
  const asWritten = (recall('jw.ui.lang') ?? 'ko') === 'ko' && (recall('jw.ui.big') ?? '0') === '0';
  root.classList.toggle('unready', !asWritten);
})();
