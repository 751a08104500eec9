/**
 * What a web document may do, by what it is. Whoever shows one names its kind, and all else follows from here. None of them
 * ever reaches what the app has stored.
 */
import type { MediaProps } from './WebView.tsx'

type Right =
  /** Cookies and whatever else it keeps under its own address. */
  | 'storage'
  /** The browser's own, and free: advertisers' pages, and the phone and mail programs. The bridge asks the app first. */
  | 'windows'
  /** The browser's questions, which lie over the whole app. */
  | 'dialogs'
  | 'downloads'
  /** That begin by themselves and fill the screen, as far as the paper wants it. */
  | 'films'
  /** Browsers ask for a touch besides. */
  | 'copying'
  /** Taken without a touch. Who has the focus hears what the reader types. */
  | 'focus'
  /** Commands to the app and links, without a touch. Others can then only show and hide themselves. */
  | 'leading'
  /** The app's own come with it. Others get them once they have shown that they carry the bridge. */
  | 'scripts'

/** Players, posts and advertisements in a text have what its frame lets through. */
const WITHIN_TEXT = ['storage', 'windows', 'films', 'copying'] as const

const RIGHTS = {
  /** Of the paper, such as an article. It has no address, and keeps nothing itself. */
  text: [...WITHIN_TEXT, 'scripts'],
  advertisement: ['storage', 'windows', 'films', 'copying', 'scripts'],
  /** Of the paper, as part of the app. */
  paperPage: [...WITHIN_TEXT, 'dialogs', 'downloads', 'focus', 'leading', 'scripts'],
  /** Of anybody else. */
  foreignPage: ['storage', 'windows', 'films', 'copying', 'dialogs', 'downloads'],
  /** Works for the app where nobody sees it. */
  hiddenText: ['storage'],
} satisfies Record<string, readonly Right[]>

export type DocumentKind = keyof typeof RIGHTS

export const isAllowed = (right: Right, kind: DocumentKind): boolean =>
  (RIGHTS[kind] as readonly Right[]).includes(right)

/** In the words of a frame's `sandbox`. */
const SANDBOX: Partial<Record<Right, string>> = {
  storage: 'allow-same-origin',
  windows: 'allow-popups allow-popups-to-escape-sandbox',
  dialogs: 'allow-modals',
  downloads: 'allow-downloads',
}

export const NO_RIGHTS = 'allow-scripts allow-forms'

/** Without an origin the document is nobody's, and has no storage. */
export function sandboxOf(kind: DocumentKind, keepsOrigin = true): string {
  const rights = RIGHTS[kind].filter(right => keepsOrigin || right !== 'storage')
  return [NO_RIGHTS, ...rights.flatMap(right => SANDBOX[right] ?? [])].join(' ')
}

/** In the words of a frame's `allow`. */
export function policyOf(kind: DocumentKind, paper: MediaProps): string {
  const features = {
    autoplay: isAllowed('films', kind) && paper.mediaPlaybackRequiresUserAction === false,
    'clipboard-write': isAllowed('copying', kind),
    'focus-without-user-activation': isAllowed('focus', kind),
    fullscreen: isAllowed('films', kind) && paper.allowsFullscreenVideo === true,
    // Screens that others cover aren't drawn.
    'media-playback-while-not-visible': false,
  }
  return Object.entries(features)
    .map(([feature, isGiven]) => `${feature} ${isGiven ? '*' : "'none'"}`)
    .join('; ')
}
