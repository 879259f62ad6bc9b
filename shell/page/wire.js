// The first script of the program's own page: the road to the program, there before any other script runs.
(() => {
  const waiting = new Map();
  const listeners = new Map();
  const parcel = [];
  let last = 0;
  let socket;

  /** What is said at the same moment goes in one parcel; before the road is there it waits. */
  const post = () => {
    if (socket && parcel.length) socket.send(`[${parcel.splice(0).join()}]`);
  };
  const send = message => {
    if (parcel.push(JSON.stringify(message)) === 1) queueMicrotask(post);
  };

  /** Whoever fails at the news keeps nobody else from his, nor from an answer that came in the same parcel. */
  const tell = (listener, value) => {
    try {
      listener(value);
    } catch (error) {
      reportError(error);
    }
  };

  const take = message => {
    if (!message.id) {
      for (const listener of listeners.get(message.name) ?? []) tell(listener, message.value);
      return;
    }
    const asked = waiting.get(message.id);
    // A long list comes in pieces.
    if (message.part) {
      asked?.parts.push(message.part);
      return;
    }
    waiting.delete(message.id);
    if ('error' in message) asked?.fail(new Error(message.error));
    else asked?.done(asked.parts.length ? [...asked.parts, message.value].flat() : message.value);
  };

  /** The key shows the program that it is this page that calls, not some other one. */
  const connect = key => {
    globalThis.__connectWire = () => {};
    const opening = new WebSocket('ws://shell-ui.localhost:4180/wire');
    opening.onopen = () => {
      opening.send(key);
      socket = opening;
      post();
    };
    opening.onmessage = event => JSON.parse(event.data).forEach(take);
  };

  globalThis.wire = {
    ask: (name, args) =>
      new Promise((done, fail) => {
        waiting.set(++last, { done, fail, parts: [] });
        send({ id: last, name, args });
      }),
    tell: (name, value) => send({ name, value }),
    hear: (name, listener) => {
      if (!listeners.has(name)) listeners.set(name, new Set());
      listeners.get(name).add(listener);
    },
  };

  // The key comes by the debugging line, before or after this script.
  if (globalThis.__wireKey) connect(globalThis.__wireKey);
  else globalThis.__connectWire = connect;
  globalThis.__wireKey = undefined;
})();
