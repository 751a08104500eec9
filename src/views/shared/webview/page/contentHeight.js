/** How high the content of a page is, and what changes that. */

/** Tells the app once, or at every change for as long as the page lives: the longer nothing changes, the less often. */
export function checkContentHeight(elementId, isOneShot = false) {
  const PAUSE = 500;
  const PATIENCE = 40;
  const run = Math.random().toString(36).slice(2, 6);
  let step = 1;
  let unchanged = 0;
  let lastSent = 0;

  function measure() {
    const element = (elementId && document.getElementById(elementId)) || document.body;
    const { scrollHeight = 0, offsetHeight = 0, clientHeight = 0 } = element ?? {};
    const height = Math.max(scrollHeight, offsetHeight, clientHeight);
    console.debug(`Content height (${run}, "${elementId}"): ${height}`);
    return height;
  }

  function send(height) {
    window.ReactNativeWebView?.postMessage(JSON.stringify({ content: height, type: 'HEIGHT' }));
    return window.ReactNativeWebView !== undefined;
  }

  function pass() {
    const height = measure();
    unchanged++;
    // A hidden frame has no height.
    if (height !== lastSent && height !== 0) {
      if (send(height)) lastSent = height;
      step = 1;
      unchanged = 0;
    } else if (unchanged > PATIENCE) {
      step++;
      unchanged = 0;
    }
    setTimeout(pass, PAUSE * step);
  }

  if (isOneShot) send(measure());
  else pass();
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
