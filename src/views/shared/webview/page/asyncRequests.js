/** Requests from a page that the app answers, by calling `awaitPostMessage` with the request's own key. */

export function defineAsyncRequests() {
  const TIMEOUT = 30_000;
  const waiting = new Map();
  const post = record => ReactNativeWebView.postMessage(JSON.stringify(record));

  window.asyncPostMessage = data =>
    new Promise((resolve, reject) => {
      const key = Math.random().toString(36).slice(2, 11);
      waiting.set(key, { resolve, reject });
      try {
        post({ asyncKey: key, ...data });
      } catch (error) {
        console.warn('The app can not be asked:', error);
        reject(error);
      }
      setTimeout(() => {
        reject(new Error(`${key} went in timeout`));
        waiting.delete(key);
      }, TIMEOUT);
    });

  window.awaitPostMessage = (key, method, payload) => {
    const request = waiting.get(key);
    waiting.delete(key);
    if (method === 'resolve') request?.resolve(read(String(payload)));
    else request?.reject(new Error(payload));
  };

  // Asks for no answer.
  window.emit = (record = {}) => post(record);

  function read(payload) {
    if (payload === 'true' || payload === 'false') return payload === 'true';
    // Pages rely on what follows a number being dropped.
    const number = parseFloat(payload);
    if (Number.isFinite(number)) return number;
    try {
      return JSON.parse(payload);
    } catch {
      return payload;
    }
  }
}
