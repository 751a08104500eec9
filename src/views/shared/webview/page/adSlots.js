/** The places in an article over which the app lays its ads. */

/** Tells the app where they are. With a marker text, each gets a paragraph that says what it is. */
export function getLoadedAds(markerText) {
  const slots = [];
  document.querySelectorAll('.native_ad').forEach((slot, index) => {
    try {
      const key = `native_ad_${index}`;
      const [unitId, provider, os] = ['unitId', 'provider', 'os'].map(name => slot.getAttribute(name));
      const [width, height] = ['width', 'height'].map(name => parseInt(slot.getAttribute(name), 10));
      const { left, top } = slot.getBoundingClientRect();
      slots.push({ key, unitId, provider, os, left, top, width, height });
      slot.id = key;
      if (slot.parentElement.className === 'native_ad_container') {
        slot.parentElement.id = `${key}_container`;
      } else if (markerText && !document.getElementById(`${key}_disclaimer`)) {
        const marker = document.createElement('p');
        marker.id = `${key}_disclaimer`;
        marker.className = 'advp';
        marker.textContent = markerText;
        slot.before(marker);
      }
    } catch (error) {
      console.error('An ad slot is left out:', error);
    }
  });
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'GET_NATIVE_ADS_PLACEHOLDER', content: slots }));
}

export function showNativeAd(id) {
  const slot = document.getElementById(id);
  const height = parseInt(slot.getAttribute('height'), 10);
  slot.style.height = `${height}px`;
  const container = document.getElementById(`${id}_container`);
  if (!container) return;
  container.style.height = `${height + 10}px`;
  const marker = container.previousElementSibling;
  if (marker?.className === 'advp') marker.style.display = 'block';
}

export function hideNativeAd(id) {
  document.getElementById(id).style.height = 0;
  const container = document.getElementById(`${id}_container`);
  if (!container) return;
  container.style.height = 0;
  const marker = container.previousElementSibling;
  if (marker?.className === 'advp') marker.style.display = 'none';
}

export function hideAdMarkerText() {
  for (const marker of document.querySelectorAll('.advp')) marker.style.display = 'none';
}

export function showAdMarkerText() {
  for (const marker of document.querySelectorAll('.advp')) marker.style.display = 'block';
}

/** So much of an advertisement can be in view before it is asked for. */
const UNSEEN_SHARE = 0.25;

/** Places of advertisements that couldn't be had. */
const missing = new Set();

/** Milliseconds in view. A text can take as long to be scrolled to where the reader begins. */
const LOOK = 300;

/** The places in view, with what will load them. */
const seen = new Map();

const places = new IntersectionObserver(
  entries => {
    for (const { isIntersecting, target } of entries) {
      clearTimeout(seen.get(target));
      if (isIntersecting) seen.set(target, setTimeout(load, LOOK, target));
    }
  },
  { threshold: UNSEEN_SHARE },
);

function load(place) {
  places.unobserve(place);
  const ad = place.querySelector('object');
  // With a type alone it would already have a frame.
  Object.assign(ad, { data: ad.getAttribute('data-page'), type: 'text/html' });
}

/**
 * Advertisements that are pages are asked for when they come into view, each once: somebody pays for it. The app says so when the
 * text stands where the reader begins.
 */
export function loadSeenAds() {
  for (const ad of document.querySelectorAll('object[data-page]')) {
    // Empty, it has no size of its own.
    const place = ad.parentElement;
    const empty = ad.cloneNode();
    const onError = ({ target }) => {
      // Browsers ask for the same address only in another element.
      target.replaceWith(empty.cloneNode());
      missing.add(place);
      setShown(place, false);
    };
    place.addEventListener('error', onError, true);
    places.observe(place);
  }
}

/** Milliseconds in which a frame may go on moving the reader, and what is a pause in that. */
const PATIENCE = 2000;
const PAUSE = 300;

/** When each place was scrolled first without a pause since, and last. */
const scrolls = new Map();

/**
 * Nobody scrolls a place that has just room for its frame. But browsers do when it brings something into view, and then all around
 * it: the app takes the reader back. One that doesn't let go of him has to go.
 */
export function tellFrameScrolls() {
  const onScroll = ({ target: place }) => {
    const frame = place.querySelector?.(':scope > :is(iframe, object)');
    // Readers scroll what shows only a part of a large frame.
    if (!frame || place.scrollTop === 0 || getComputedStyle(place).overflowY !== 'hidden') return;
    place.scrollTop = 0;
    const now = performance.now();
    const { begin = now, last = now } = scrolls.get(place) ?? {};
    const since = now - last > PAUSE ? now : begin;
    scrolls.set(place, { begin: since, last: now });
    if (now - since > PATIENCE) frame.remove();
    ReactNativeWebView.postMessage('{"type":"SCROLLED_BY_FRAME"}');
  };
  document.addEventListener('scroll', onScroll, true);
}

/** The network is back. */
export function retryAds() {
  for (const place of missing) {
    setShown(place, true);
    places.observe(place);
  }
  missing.clear();
}

/** Together with what says that it is one. An empty place would be a hole in the text. */
function setShown(place, isShown) {
  const marker = place.previousElementSibling;
  for (const part of marker?.className === 'advp' ? [marker, place] : [place])
    part.style.display = isShown ? 'block' : 'none';
}

/** Where an advertisement can be flung away. The browser would take the mouse to drag its links, and open them at the end. */
export function letMouseFling() {
  let start;
  document.documentElement.style.userSelect = 'none';
  addEventListener('dragstart', event => event.preventDefault());
  addEventListener('pointerdown', ({ clientX }) => (start = clientX), true);
  addEventListener('click', event => Math.abs(event.clientX - start) > 10 && event.preventDefault(), true);
}
