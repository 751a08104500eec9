/** How high the content of a page is, and what changes that. */

/** Tells the app once, or at every change for as long as the page lives: the longer nothing changes, the less often. */
export function checkContentHeight(elementId, isOneShot = false) {
  const PAUSE = 500;
  const PATIENCE = 40;
  const run = Math.random().toString(36).slice(2, 6);
  let step = 1;
  let unchanged = 0;
  let lastSent = 0;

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
    const height = measure();
    if (height === lastSent || isHidden()) return false;
    if (send(height)) lastSent = height;
    return true;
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

export function watchStyle(elementId, onChange) {
  const element = document.getElementById(elementId);
  if (!element) return;
  const observer = new MutationObserver(([change]) => {
    if (change.attributeName === 'style') onChange();
  });
  observer.observe(element, { attributes: true });
}

export function setFontSize(elementId, percent) {
  const element = document.getElementById(elementId);
  if (element) element.style.fontSize = `${percent}%`;
}
