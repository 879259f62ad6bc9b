// A page's alert, confirmation or prompt as the user sees it: over the page's own place, so that the rest of the window
// stays usable.
globalThis.__question = (words, { type, message, defaultPrompt = '' }, answer) => {
  const make = (tag, style, properties, ...inside) => {
    const element = Object.assign(document.createElement(tag), properties);
    Object.assign(element.style, style);
    element.append(...inside);
    return element;
  };
  const pressable = { minWidth: '72px', padding: '7px 14px', border: '0', borderRadius: '6px' };
  const button = (textContent, colours, onclick) =>
    make('button', { ...pressable, font: 'inherit', ...colours }, { type: 'button', textContent, onclick });
  const refuse = () => answer({ accept: false });
  const accept = () => answer({ accept: true, text: field.value });

  const field = make(
    'input',
    { boxSizing: 'border-box', width: '100%', margin: '0 0 16px', font: 'inherit' },
    { value: defaultPrompt },
  );
  const buttons = make(
    'div',
    { display: 'flex', justifyContent: 'flex-end', gap: '8px' },
    {},
    ...(type === 'alert' ? [] : [button(words.refuse, { background: '#8883', color: 'inherit' }, refuse)]),
    button(words.accept, { background: 'CanvasText', color: 'Canvas' }, accept),
  );
  const text = { margin: '6px 0 16px', maxHeight: '40vh', overflow: 'auto', whiteSpace: 'pre-wrap' };
  const box = make(
    'form',
    {
      boxSizing: 'border-box',
      width: 'min(400px, 100% - 32px)',
      padding: '18px 20px',
      borderRadius: '10px',
      background: 'Canvas',
      color: 'CanvasText',
      font: '14px/1.5 system-ui',
      boxShadow: '0 2px 6px #0003, 0 24px 64px #0006',
    },
    {
      onsubmit(event) {
        event.preventDefault();
        accept();
      },
    },
    make('small', {}, { textContent: words.heading }),
    make('p', text, { textContent: message }),
    ...(type === 'prompt' ? [field] : []),
    buttons,
  );
  return make(
    'div',
    { display: 'grid', placeItems: 'center', background: '#0003', zIndex: '2147483001' },
    {
      onkeydown(event) {
        if (event.key === 'Escape') refuse();
      },
    },
    box,
  );
};
