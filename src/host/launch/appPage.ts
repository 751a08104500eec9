import { isWebKit } from '../device/engine.ts'

/** The name under which frames find the app's theme. */
export const COLOR_SCHEME = '--app-color-scheme'

/** What the page says about the app to the browser, to the system and to screen readers. */
export const appPage = {
  /**
   * Pictures and frames that a paper names by http are asked for by https, as its server is (`sentAddress`). On localhost,
   * which has only http, some browsers would no longer find the app's own files.
   */
  askSecurely(): void {
    if (location.protocol !== 'https:') return
    const policy = document.createElement('meta')
    policy.httpEquiv = 'Content-Security-Policy'
    policy.content = 'upgrade-insecure-requests'
    document.head.append(policy)
  },

  /**
   * IPhones enlarge the page around a field with small letters, and it would stay so. With a largest scale they don't; readers
   * may go beyond it there, in other browsers not.
   */
  keepScale(): void {
    const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    if (isWebKit && viewport) viewport.content += ', maximum-scale=1'
  },

  /** Also the name that the app installs under: the service worker puts it into the manifest. */
  setName(name: string): void {
    if (name === document.title) return
    document.title = name
    const manifest = document.querySelector<HTMLLinkElement>('link[rel=manifest]')
    if (manifest) manifest.href = `/manifest.webmanifest?name=${encodeURIComponent(name)}`
  },

  /** For the web pages that are shown in the app, whatever the device's own scheme is. */
  setColorScheme(scheme: 'light' | 'dark'): void {
    document.documentElement.style.setProperty(COLOR_SCHEME, scheme)
  },

  /** The language of its texts, as in "de-AT". */
  setLanguage(tag: string): void {
    document.documentElement.lang = tag
  },
}
