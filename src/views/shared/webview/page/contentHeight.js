/** How high the content of a page is, and what changes that. */

/** Tells the app once, or at every change for as long as the page lives: the longer nothing changes, the less often. */
export function checkContentHeight(elementId, isOneShot = false) {
  const PAUSE = 500;
  const PATIENCE = 40;
  /** Those that come late let a text grow, too. */
  const PICTURES = 3;
  const run = Math.random().toString(36).slice(2, 6);
  let step = 1;
  let unchanged = 0;
  let lastSent = 0;
  /** How often in a row the content has outgrown the window that was made for it. */
  let outgrown = 0;
  let before;

  const find = () => document.getElementById(elementId);

  function measure() {
    const element = find() ?? document.body;
    const { scrollHeight = 0, offsetHeight = 0, clientHeight = 0 } = element ?? {};
    const height = Math.max(scrollHeight, offsetHeight, clientHeight);
    console.debug(`Content height (${run}, "${elementId}"): ${height}`);
    return height;
  }

  function send(height) {
    window.ReactNativeWebView?.postMessage(JSON.stringify({ content: height, type: 'HEIGHT' }));
    return window.ReactNativeWebView !== undefined;
  }

  /** In a hidden frame nothing has a size. */
  const isHidden = () => document.documentElement.getClientRects().length === 0;

  function sendChange() {
    let height = measure();
    if (height === lastSent || isHidden()) return false;
    outgrown = lastSent > 0 && height > lastSent ? outgrown + 1 : 0;
    if (outgrown > PICTURES) {
      stopGrowing();
      height = measure();
    }
    if (send(height)) lastSent = height;
    return true;
  }

  /** What is as high as the window would grow with it, and the window with the content, without an end. */
  function stopGrowing() {
    const now = { window: innerHeight, lengths: findLengths() };
    if (before && now.window > before.window) holdToScreen(before, now);
    before = now;
  }

  function pass() {
    unchanged++;
    if (sendChange()) {
      step = 1;
      unchanged = 0;
    } else if (unchanged > PATIENCE) {
      step++;
      unchanged = 0;
    }
    setTimeout(pass, PAUSE * step);
  }

  /** A hidden page measures nothing: its height is told as soon as it is shown. */
  function once() {
    if (isHidden()) setTimeout(once, PAUSE);
    else send(measure());
  }

  if (isOneShot) return once();
  pass();
  // Until the next pass a text would be cut off. A whole page may grow with its frame, and that without an end.
  if (find()) new ResizeObserver(sendChange).observe(find());
}

/** The heights that elements have of themselves, in pixels: not those that their content gives them. */
function findLengths() {
  const lengths = new Map();
  for (const element of document.querySelectorAll('*')) {
    const style = element.computedStyleMap?.();
    const sizes = {};
    for (const name of ['height', 'min-height']) {
      const { unit, value } = style?.get(name) ?? {};
      if (unit === 'px') sizes[name] = value;
      // Of the window.
      if (unit === 'percent' && element === document.documentElement)
        sizes[name] = (value * innerHeight) / 100;
    }
    lengths.set(element, sizes);
  }
  return lengths;
}

/** Elements that have grown with the window get the size that they would have on the whole screen, and keep it. */
function holdToScreen(before, now) {
  for (const [element, sizes] of now.lengths) {
    for (const [name, size] of Object.entries(sizes)) {
      const growth = size - before.lengths.get(element)?.[name];
      if (!(growth > 0)) continue;
      const share = growth / (now.window - before.window);
      const onScreen = size + share * (screen.height - now.window);
      element.style.setProperty(name, `${onScreen}px`, 'important');
    }
  }
}

export function watchStyle(elementId, onChange) {
  const element = document.getElementById(elementId);
  if (!element) return;
  const observer = new MutationObserver(([change]) => {
    if (change.attributeName === 'style') onChange();
  });
  observer.observe(element, { attributes: true });
}

/** Of what the reader sees of the page, which is as high as its text. */
export function setViewHeight(height) {
  document.documentElement.style.setProperty('--view-height', `${height}px`);
}

export function setFontSize(elementId, percent) {
  const element = document.getElementById(elementId);
  if (element) element.style.fontSize = `${percent}%`;
}
