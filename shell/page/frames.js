// Put into every window of ours. It owns the elements of embedded pages, which lie beside the window's own page,
// so that no style of that page reaches them. The program drives it through `__frames`.
(() => {
  // Before the window's own document there is an empty one for a moment.
  if (location.protocol === 'about:') return;
  const frames = new Map();
  const asked = new Map();
  /** What pages ask, until they have their answer: whatever nobody holds, the browser refuses by itself. */
  const dialogs = new Map();
  /** What the user is asked over each page. He sees the first. */
  const questions = new Map();
  /** Windows that pages have opened. */
  const sheets = new Map();
  const SHEETS = 2147400000;
  const BAR_H = 36;
  /** So long at most a page may keep us waiting for its first text; a minimised one shows none. */
  const UNSEEN_MS = 1500;
  /** A strip so narrow is there only to keep a page at work. */
  const PEEK = 64;
  let lastAsked = 0;
  let top = 1;
  /** The user doesn't see the window: he would not know where a sound comes from. */
  let silent = false;

  const report = (id, event, detail) => globalThis.__frameEvent(JSON.stringify({ id, event, ...detail }));

  // The window's own events; what happens inside embedded pages they tell themselves.
  const tell = (event, detail) => report('', event, detail);
  const size = () => tell('size', { width: innerWidth, height: innerHeight });
  addEventListener('resize', size);
  addEventListener('focus', () => tell('focus'));
  const focused = () => document.activeElement?.dataset.frame ?? '';
  // Only afterwards it can be seen whether an embedded page has taken the focus.
  addEventListener('blur', () => setTimeout(() => tell('blur', { into: focused() })));
  document.addEventListener('visibilitychange', () => tell(document.visibilityState));
  addEventListener('mouseup', event => {
    if (event.button === 3) tell('back');
    if (event.button === 4) tell('forward');
  });

  // This document never leaves its address, and opens no windows of the browser's own.
  globalThis.open = () => null;
  navigation.addEventListener('navigate', event => {
    if (event.navigationType !== 'reload' && !event.hashChange) event.preventDefault();
  });

  /** All but clear: it is painted, and nobody sees it. */
  const FAINT = '0.01';

  /** Tab leads into a page only where the user sees it, and a strip at the edge is nothing to look at. */
  const admit = element => {
    const isHidden = element.style.clipPath !== '';
    const isParked = innerWidth - element.rect.x < PEEK;
    if (!isHidden) element.style.opacity = isParked ? FAINT : '';
    element.tabIndex = isHidden || isParked ? -1 : 0;
  };

  /**
   * Its zoom enlarges what stands in the element's own style too. A length may also be a share of the window.
   * What only peeks in at the right edge stays with that edge: a minimised window may be narrower, and outside of it
   * nothing is painted.
   */
  const place = (element, rect, zoom = element.zoom ?? 1) => {
    const length = value => (typeof value === 'number' ? `${value / zoom}px` : value);
    const peeks = innerWidth - rect.x;
    Object.assign(element, { rect, zoom });
    Object.assign(element.style, {
      position: 'fixed',
      border: '0',
      zoom,
      left: peeks > 0 && peeks < PEEK ? `calc(100% - ${length(peeks)})` : length(rect.x),
      top: length(rect.y),
      width: length(rect.width),
      height: length(rect.height),
    });
    admit(element);
  };

  /** One pixel stays, all but clear: a page of which nothing shows, or that lies under others, would stop painting. */
  const reveal = (element, on) =>
    Object.assign(element.style, {
      opacity: on ? '' : FAINT,
      clipPath: on ? '' : 'inset(0 calc(100% - 1px) calc(100% - 1px) 0)',
      pointerEvents: on ? '' : 'none',
      zIndex: on ? element.dataset.order : '0',
    });
  const show = (element, on) => {
    reveal(element, on);
    admit(element);
  };

  /** The browser changes what it is given: each element needs a list of its own. */
  const guards = () => [
    {
      name: 'guard',
      urlPatterns: ['https://*/*', 'http://*/*'],
      js: { code: __guard },
      allFrames: true,
      matchAboutBlank: true,
      runAt: 'document-start',
    },
  ];

  /** No timer of the page runs any more. */
  const STILL = 'for (let id = setTimeout(() => {}); id > 0; id--) clearTimeout(id);';

  const make = id => {
    const element = document.createElement('controlledframe');
    element.addContentScripts(guards());
    element.dataset.frame = id;
    element.dataset.order = String(++top);
    frames.set(id, element);
    element.addEventListener('loadabort', event => {
      if (event.isTopLevel) report(id, 'abort', { url: event.url, code: event.code, reason: event.reason });
    });
    element.addEventListener('close', () => report(id, 'closed'));
    element.addEventListener('permissionrequest', event => event.request.deny());
    element.addEventListener('dialog', event => {
      event.preventDefault();
      dialogs.set(++lastAsked, { id, dialog: event.dialog });
      report(id, 'question', {
        number: lastAsked,
        type: event.messageType,
        message: event.messageText,
        defaultPrompt: event.defaultPromptText,
      });
    });
    element.addEventListener('loadcommit', event => {
      if (!event.isTopLevel) return;
      if (silent) element.setAudioMuted(true);
    });
    element.addEventListener('newwindow', event => {
      event.preventDefault();
      asked.set(++lastAsked, event);
      report(id, 'open', {
        request: lastAsked,
        url: event.targetUrl,
        width: event.initialWidth || undefined,
        height: event.initialHeight || undefined,
        how: /popup|window/.test(event.windowOpenDisposition) ? 'new-window' : 'tab',
      });
    });
    return element;
  };

  /** Where the page really is: the user can look before he types a password. */
  const addressLine = () => {
    const line = document.createElement('span');
    line.className = 'shell-address';
    Object.assign(line.style, {
      flex: '1',
      minWidth: '0',
      padding: '0 12px',
      overflow: 'hidden',
      textOverflow: 'ellipsis',
      whiteSpace: 'nowrap',
      font: '13px/32px system-ui',
      color: 'CanvasText',
      background: 'Canvas',
    });
    return line;
  };

  /** A window over the window: only so does the new page keep its tie to the one that opened it. */
  const sheet = (id, element, title, closing) => {
    const box = document.createElement('div');
    const bar = document.createElement('div');
    const name = document.createElement('span');
    const close = document.createElement('button');
    box.className = 'shell-sheet';
    bar.className = 'shell-sheet-bar';
    name.textContent = title;
    close.textContent = '×';
    close.type = 'button';
    close.setAttribute('aria-label', closing);
    close.addEventListener('click', () => {
      dismiss(id);
      report(id, 'closed');
    });
    Object.assign(box.style, {
      position: 'fixed',
      background: 'Canvas',
      color: 'CanvasText',
      boxShadow: '0 2px 6px #0003, 0 24px 64px #0006',
    });
    Object.assign(bar.style, {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'space-between',
      height: `${BAR_H}px`,
      padding: '0 4px 0 12px',
      font: '500 13px system-ui',
    });
    Object.assign(close.style, {
      width: '32px',
      height: '28px',
      border: '0',
      background: 'none',
      font: '20px system-ui',
    });
    Object.assign(element.style, { display: 'block', border: '0', width: '100%' });
    bar.append(name, addressLine(), close);
    box.append(bar, element);
    return box;
  };

  const isShown = id => frames.get(id).style.clipPath === '';

  /** It lies within the page that opened it, and is out of sight with that one. */
  const arrange = ({ box, element, opener, size }) => {
    const around = frames.get(opener).getBoundingClientRect();
    const width = Math.min(size.width, around.width);
    const height = Math.min(size.height, around.height - BAR_H);
    element.style.height = `${height}px`;
    Object.assign(box.style, {
      left: `${around.x + (around.width - width) / 2}px`,
      top: `${around.y + (around.height - height - BAR_H) / 2}px`,
      width: `${width}px`,
    });
    const isSeen = isShown(opener);
    reveal(box, isSeen);
    box.inert = !isSeen;
  };
  const sheetsOver = id => [...sheets.values()].filter(({ opener }) => opener === id);

  const showQuestion = id => {
    const cover = questions.get(id)?.[0]?.cover;
    if (!cover || cover.isConnected) return;
    place(cover, frames.get(id).getBoundingClientRect());
    cover.style.display = isShown(id) ? 'grid' : 'none';
    (sheets.get(id)?.box ?? document.documentElement).append(cover);
    cover.querySelector('input, button:last-child').focus();
  };
  /** The user answers those no more. */
  const dismiss = (id, which = () => true) => {
    for (const question of (questions.get(id) ?? []).filter(which)) question.answer({ accept: false });
  };

  size();
  globalThis.__frames = {
    focused,
    create(id, partition, rect, on) {
      const element = make(id);
      element.partition = partition;
      element.src = `about:blank#${id}`;
      place(element, rect);
      show(element, on);
      document.documentElement.append(element);
    },
    place(id, rect) {
      for (const element of [frames.get(id), questions.get(id)?.[0]?.cover])
        if (element) place(element, rect);
      sheetsOver(id).forEach(arrange);
    },
    show(id, on) {
      show(frames.get(id), on);
      const cover = questions.get(id)?.[0]?.cover;
      if (cover) cover.style.display = on ? 'grid' : 'none';
      sheetsOver(id).forEach(arrange);
    },
    silence(on) {
      silent = on;
      for (const element of frames.values()) element.setAudioMuted(on);
    },
    /** For pages in windows of their own: a line over the page, or in the bar of its sheet. */
    address(id, text) {
      const sheet = frames.get(id).closest('.shell-sheet');
      const line = (sheet ?? document.body).querySelector('.shell-address') ?? addressLine();
      line.textContent = text;
      if (!line.isConnected)
        document.body.append(Object.assign(line, { style: `${line.style.cssText};display:block` }));
    },
    /** Once more, it would take the focus from a frame within a frame of the page. */
    focus: id => focused() === id || frames.get(id).focus(),
    reload: id => frames.get(id).reload(),
    /** Unlike the protocol it doesn't wait for the page that comes next. */
    async heard(id, hangs) {
      await frames.get(id).executeScript({ code: hangs ? STILL : '', runAt: 'document_start' });
    },
    zoom: (id, zoom) => place(frames.get(id), frames.get(id).rect, zoom),
    /** Ends when the user has answered, or the page is gone. */
    ask: (id, words, request) =>
      new Promise(done => {
        const answer = given => {
          question.cover.remove();
          questions.set(
            id,
            questions.get(id).filter(other => other !== question),
          );
          showQuestion(id);
          done(given);
        };
        const question = { ...request, answer, cover: __question(words, request, answer) };
        questions.set(id, [...(questions.get(id) ?? []), question]);
        showQuestion(id);
      }),
    unask: (id, number) => dismiss(id, question => question.number === number),
    async answer(number, { accept, text }) {
      const { id, dialog } = dialogs.get(number) ?? {};
      dialogs.delete(number);
      if (!dialog) return;
      if (accept) dialog.ok(text);
      else dialog.cancel();
      // The browser takes one after the other: it has heard the answer then.
      await frames.get(id)?.getZoom();
    },
    unaskAll: (id, unreadStays) => dismiss(id, ({ type }) => !(unreadStays && type === 'alert')),
    remove(id) {
      dismiss(id);
      questions.delete(id);
      (sheets.get(id)?.box ?? frames.get(id))?.remove();
      sheets.delete(id);
      frames.delete(id);
    },
    deny(request) {
      asked.get(request).window.discard();
      asked.delete(request);
    },
    allow(request, id, opener, size, title, closing) {
      const element = make(id);
      const box = sheet(id, element, title, closing);
      box.dataset.order = String(SHEETS + top);
      sheets.set(id, { box, element, opener, size });
      arrange(sheets.get(id));
      document.documentElement.append(box);
      asked.get(request).window.attach(element);
      asked.delete(request);
    },
  };

  const read = new Promise(done => {
    if (document.readyState !== 'loading') done();
    else document.addEventListener('readystatechange', done, { once: true });
  });
  const shown = () =>
    new Promise(done => {
      new PerformanceObserver(list => {
        if (list.getEntriesByName('first-contentful-paint').length) done();
      }).observe({ type: 'paint', buffered: true });
      setTimeout(done, UNSEEN_MS);
    });
  // Elements put into a document that is still being read could be lost. And making the first of them takes longer than
  // showing the page, which therefore comes first.
  read.then(() => document.body.childElementCount && shown()).then(() => tell('begun'));
})();
