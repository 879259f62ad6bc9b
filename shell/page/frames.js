// Put into every window of ours. It owns the elements of embedded pages, which lie beside the window's own page,
// so that no style of that page reaches them. The program drives it through `__frames`.
(() => {
  if (globalThis.__frames) return;
  const frames = new Map();
  const asked = new Map();
  /** What pages ask the user: over each page its own question. */
  const questions = new Map();
  let lastAsked = 0;
  let top = 1;

  const report = (id, event, detail) => globalThis.__frameEvent(JSON.stringify({ id, event, ...detail }));

  // The window's own events; what happens inside embedded pages they tell themselves.
  const tell = (event, detail) => report('', event, detail);
  const size = () => tell('size', { width: innerWidth, height: innerHeight });
  addEventListener('resize', size);
  addEventListener('focus', () => tell('focus'));
  addEventListener('blur', () => tell('blur', { into: document.activeElement?.dataset.frame }));
  document.addEventListener('visibilitychange', () => tell(document.visibilityState));
  addEventListener('mouseup', event => {
    if (event.button === 3) tell('back');
    if (event.button === 4) tell('forward');
  });

  const pixels = value => (typeof value === 'number' ? `${value}px` : value);

  const place = (element, rect) =>
    Object.assign(element.style, {
      position: 'fixed',
      border: '0',
      left: pixels(rect.x),
      top: pixels(rect.y),
      width: pixels(rect.width),
      height: pixels(rect.height),
    });

  /** A corner of one pixel stays: a page of which nothing shows would stop painting. */
  const show = (element, on) =>
    Object.assign(element.style, {
      clipPath: on ? '' : 'inset(0 calc(100% - 1px) calc(100% - 1px) 0)',
      pointerEvents: on ? '' : 'none',
      zIndex: on ? element.dataset.order : '0',
    });

  const make = id => {
    const element = document.createElement('controlledframe');
    element.dataset.frame = id;
    element.dataset.order = String(++top);
    frames.set(id, element);
    element.addEventListener('loadabort', event => {
      if (event.isTopLevel) report(id, 'abort', { url: event.url, code: event.code, reason: event.reason });
    });
    element.addEventListener('close', () => report(id, 'closed'));
    element.addEventListener('permissionrequest', event => event.request.deny());
    // Answered over the debugging line, where everyone who watches the page hears of it.
    element.addEventListener('dialog', event => event.preventDefault());
    element.addEventListener('newwindow', event => {
      event.preventDefault();
      asked.set(++lastAsked, event);
      report(id, 'open', {
        request: lastAsked,
        url: event.targetUrl,
        width: event.initialWidth || undefined,
        height: event.initialHeight || undefined,
        how: event.windowOpenDisposition === 'new_popup' ? 'new-window' : 'tab',
      });
    });
    return element;
  };

  /** A window over the window: only so does the new page keep its tie to the one that opened it. */
  const sheet = (id, element, size, title) => {
    const box = document.createElement('div');
    const bar = document.createElement('div');
    const name = document.createElement('span');
    const close = document.createElement('button');
    const width = Math.min(size.width, innerWidth - 32);
    const height = Math.min(size.height, innerHeight - 72);
    box.className = 'shell-sheet';
    bar.className = 'shell-sheet-bar';
    name.textContent = title;
    close.textContent = '×';
    close.type = 'button';
    close.setAttribute('aria-label', '닫기');
    close.addEventListener('click', () => report(id, 'closed'));
    Object.assign(box.style, {
      position: 'fixed',
      left: `${Math.max(0, (innerWidth - width) / 2)}px`,
      top: `${Math.max(0, (innerHeight - height - 36) / 2)}px`,
      width: `${width}px`,
      zIndex: '2147483000',
      background: 'Canvas',
      color: 'CanvasText',
      boxShadow: '0 2px 6px #0003, 0 24px 64px #0006',
    });
    Object.assign(bar.style, {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'space-between',
      height: '36px',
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
    Object.assign(element.style, { display: 'block', border: '0', width: '100%', height: `${height}px` });
    bar.append(name, close);
    box.append(bar, element);
    return box;
  };

  const BUTTON = { minWidth: '72px', padding: '7px 14px', border: '0', borderRadius: '6px', font: 'inherit' };
  const button = (text, style, press) => {
    const element = document.createElement('button');
    element.type = 'button';
    element.textContent = text;
    element.addEventListener('click', press);
    Object.assign(element.style, BUTTON, style);
    return element;
  };

  /** A page's alert, confirmation or prompt, held in the page's own place. `answer` is called once. */
  const question = (from, { type, message }, answer) => {
    const cover = document.createElement('div');
    const box = document.createElement('form');
    const sender = document.createElement('small');
    const text = document.createElement('p');
    const input = document.createElement('input');
    const buttons = document.createElement('div');
    const accept = () => answer({ accept: true, text: input.value });
    const refuse = () => answer({ accept: false });
    sender.textContent = `${from}의 메시지`;
    text.textContent = message;
    if (type !== 'alert') buttons.append(button('취소', { background: '#8883', color: 'inherit' }, refuse));
    buttons.append(button('확인', { background: 'CanvasText', color: 'Canvas' }, accept));
    box.addEventListener('submit', event => {
      event.preventDefault();
      accept();
    });
    cover.addEventListener('keydown', event => {
      if (event.key === 'Escape') refuse();
    });
    Object.assign(cover.style, {
      display: 'grid',
      placeItems: 'center',
      background: '#0003',
      zIndex: '2147483001',
    });
    Object.assign(box.style, {
      boxSizing: 'border-box',
      width: 'min(400px, 100% - 32px)',
      padding: '18px 20px',
      borderRadius: '10px',
      background: 'Canvas',
      color: 'CanvasText',
      font: '14px/1.5 system-ui',
      boxShadow: '0 2px 6px #0003, 0 24px 64px #0006',
    });
    Object.assign(text.style, {
      margin: '6px 0 16px',
      maxHeight: '40vh',
      overflow: 'auto',
      whiteSpace: 'pre-wrap',
    });
    Object.assign(input.style, {
      boxSizing: 'border-box',
      width: '100%',
      margin: '0 0 16px',
      font: 'inherit',
    });
    Object.assign(buttons.style, { display: 'flex', justifyContent: 'flex-end', gap: '8px' });
    box.append(sender, text, ...(type === 'prompt' ? [input] : []), buttons);
    cover.append(box);
    return cover;
  };

  size();
  globalThis.__frames = {
    create(id, partition, rect, on) {
      const element = make(id);
      element.partition = partition;
      element.src = `about:blank#${id}`;
      place(element, rect);
      show(element, on);
      document.documentElement.append(element);
    },
    place(id, rect) {
      for (const element of [frames.get(id), questions.get(id)?.cover]) if (element) place(element, rect);
    },
    show(id, on) {
      show(frames.get(id), on);
      if (questions.has(id)) questions.get(id).cover.hidden = !on;
    },
    focus: id => frames.get(id).focus(),
    reload: id => frames.get(id).reload(),
    async zoom(id, factor) {
      const element = frames.get(id);
      await element.setZoomMode('per-view');
      await element.setZoom(factor);
    },
    /** Ends when the user has answered, or the page is gone. */
    ask: (id, from, request) =>
      new Promise(done => {
        const answer = given => {
          cover.remove();
          questions.delete(id);
          done(given);
        };
        const cover = question(from, request, answer);
        questions.set(id, { cover, answer });
        place(cover, frames.get(id).getBoundingClientRect());
        document.documentElement.append(cover);
        cover.querySelector('input, button:last-child').focus();
      }),
    remove(id) {
      questions.get(id)?.answer({ accept: false });
      const element = frames.get(id);
      (element?.closest('.shell-sheet') ?? element)?.remove();
      frames.delete(id);
    },
    deny(request) {
      asked.get(request).window.discard();
      asked.delete(request);
    },
    allow(request, id, size, title) {
      const element = make(id);
      document.documentElement.append(sheet(id, element, size, title));
      asked.get(request).window.attach(element);
      asked.delete(request);
    },
  };
})();
