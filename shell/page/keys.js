// Put into every page. The browser's own shortcuts that would open one of its windows or pages do nothing here.
addEventListener(
  'keydown',
  event => {
    const opens = event.ctrlKey || event.metaKey ? /^Key[NTOJHU]$/ : /^F1$/;
    if (opens.test(event.code)) event.preventDefault();
  },
  true,
);
