/**
 * In the page itself. While a new build is on its way to the server, the page can come before its scripts, and a cache may
 * keep a wrong answer in their place for long. The reader is told, and they are asked for again, past the caches.
 */
;(() => {
  /** Milliseconds. */
  const PAUSE = 5000
  const TEXTS = {}

  function askAgain() {
    if (globalThis.appParts) return
    tell()
    const { src } = document.querySelector('script[defer]')
    console.error(
      `The app's scripts can't be had from ${src}. The app has to lie at the root of its address.`,
    )
    const script = document.createElement('script')
    // The page may be an old one, whose scripts have gone.
    script.onload = script.onerror = () => globalThis.appParts || setTimeout(() => location.reload(), PAUSE)
    script.src = `${src}?${Date.now()}`
    document.head.append(script)
  }

  function tell() {
    const text = document.createElement('p')
    text.role = 'status'
    text.textContent = TEXTS[navigator.language.slice(0, 2)] || TEXTS.en
    text.style.cssText =
      'position:absolute;inset:auto 0 12%;text-align:center;color:#888;font:16px sans-serif'
    document.getElementById('launch-screen')?.append(text)
  }

  addEventListener('load', askAgain)
})()
