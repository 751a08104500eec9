/**
 * Everything that makes the sample paper depart from a good morning, in tables. README.md tells people how to use them.
 *
 * A paper setup's name carries its switches after full stops: "sample.cdn.busy.useCC=0" is the sample paper with its
 * CDN on, answering its first requests for issue files with 503, with the setup value "useCC" set to "0". Words that no
 * table knows do nothing: tests that run side by side add one of their own to keep apart.
 */

import { trackerSettings } from './trackers/settings.ts'

/** How an answer goes wrong. Given alone, issue files suffer it; "login=late" puts it on the operation "login". */
export type Fault = {
  does: string
  /** The issue of this many days ago suffers it too, under any paper setup's name. It is not listed. */
  daysAgo?: number
  /** The reader may not have the issue; the number is the reason that the server gives. */
  refusal?: 1 | 2 | 3
  status?: number
  /** Takes the place of what would have been answered. */
  body?: string
  /** Milliseconds before the answer begins. */
  delay?: number
  /** Bytes a second. */
  speed?: number
  /** The connection ends in the middle. */
  breaksOff?: true
  /** Only so many times for each request, then one good answer. */
  times?: number
  /** So many names more than there should be, in an answer that is a JSON record. */
  surplus?: number
}

export const faults: Record<string, Fault> = {
  'no-grants': { does: 'refuses: the reader has no right to the issue', refusal: 1, daysAgo: 14 },
  'bad-zip': { does: 'refuses: the archive is not valid', refusal: 2, daysAgo: 15 },
  'no-zip': { does: 'refuses: there is no archive', refusal: 3, daysAgo: 16 },
  busy: { does: 'answers 503 twice, then as it should', status: 503, body: '', times: 2, daysAgo: 17 },
  cut: { does: 'breaks off in the middle twice, then answers whole', breaksOff: true, times: 2, daysAgo: 18 },
  late: { does: 'answers after three seconds', delay: 3_000, daysAgo: 19 },
  slow: { does: 'sends 200 kB a second', speed: 200_000, daysAgo: 20 },
  down: { does: 'always answers 503', status: 503, body: '' },
  broken: { does: 'answers 500', status: 500, body: '' },
  forbidden: { does: 'answers 403', status: 403, body: '' },
  unauthorised: { does: 'answers 401', status: 401, body: '' },
  unknown: { does: 'answers 404, as a server without that operation', status: 404, body: '' },
  empty: { does: 'answers 200 without a body', body: '' },
  nonsense: { does: 'answers 200 with an error page', body: '<h1>Something went wrong</h1>' },
  endless: { does: 'sends 200,000 names too many in a JSON record', surplus: 200_000 },
}

/** How the paper itself differs. Setup values may hold {origin} and {pages}, the addresses of the two ports, {site} and {service}. */
export type Variant = { does: string; setup?: Record<string, string> }

export const variants = {
  cdn: {
    does: 'fetches issue files from the second port',
    setup: { cdnEnabled: '1', cdnServer: '{pages}', cdnVersion: '3' },
  },
  members: { does: 'opens issues only to readers who have logged in', setup: { protectSite: '1' } },
  strict: { does: 'opens issues only with the token of a login', setup: { protectSite: '1' } },
  office: {
    does: "opens issues only after a login, for which the reader's network address is enough",
    setup: { protectSite: '1', isAllowedIP: '1' },
  },
  warning: { does: 'warns with each issue that the account is used on many devices' },
  moved: {
    does: 'hands out issues under the name "sample" only, or that of "moved=NAME", and says so in its CDN status',
  },
  corrected: {
    does: 'has one page with a late story at its top, one under another label, and one in the place of another',
  },
  reprinted: { does: 'has all pages in a new version' },
  'single-page': { does: 'has only the front page of each edition' },
  odd: { does: 'leaves out the last page of each edition, which then takes an odd number of places' },
  'third-section': { does: 'has a third section letter: pages B05 to B08 are C01 to C04' },
  stops: {
    does: 'has pages that a jump to another section stops at: their shown label begins with a full stop',
  },
  trimmed: { does: 'tells how much was cut off its pages' },
  'full-bleed': { does: 'has articles that reach to the right and the lower edge of the page' },
  covered: { does: 'has a hidden article over the beginning of the first story of each page' },
  exported: { does: 'has its first stories as editorial systems export them' },
  lite: { does: 'has issues without articles to open' },
  'own-index': { does: 'brings a table of contents of its own with each issue' },
  parts: {
    does: 'names the part of the paper before each section, with a small page beside it in the index',
    setup: { tocStyle: 'list_main_thumbs' },
  },
  specials: {
    does: 'has the north as a special section of its issues',
    setup: {
      initpageXpaperNotView: 'north',
      xPapers: 'north',
      specialBeforeIndexPhone: '0',
      specialBeforeIndexTablet: '0',
    },
  },
  'gif-text': { does: 'sends the text of a page as a GIF where a PDF was asked for' },
  'shared-out': { does: 'lets nobody share or print any more today' },
  'share-fails': { does: 'can make no record of what is shared' },
  'bare-shares': { does: 'gives no link with what is shared, only its number' },
  'own-look': {
    does: 'brings its own fonts, texts, colours and buttons',
    setup: {
      // The server tells them apart from the setup.
      customFonts: '',
      customFontsFileTimestamp: '1704412800',
      customLanguagePackFileTimestamp: '1704412800',
      rnStylesFileTimestamp: '1704412800',
      rnStyles: JSON.stringify({
        base: {
          colors: { search: '#b00020' },
          styles: {
            'folivox-footer-icon-openSearch': { library: 'MaterialIcons', src: 'manage-search' },
            'folivox-footer-text-openIndex': { display: 'flex' },
            'opt-main-header': { backgroundColor: '#7a2e1d', color: '#fff4e0' },
            'opt-header': { backgroundColor: '#fff4e0', color: '#7a2e1d' },
            'opt-hamburger': {
              size: 34,
              color: '#7a2e1d',
              paths: [{ d: 'M3 5h18v3H3zM3 11h12v3H3zM3 17h18v3H3z' }],
            },
          },
        },
      }),
    },
  },
  'new-logic': { does: "offers a newer version of the app's logic", setup: { bundleUpdateAvailable: '1' } },
  landing: {
    does: 'opens with a landing page',
    setup: { landingPageURL: '{site}/landing.html', landingPageVersion: '1' },
  },
  choice: {
    does: 'asks whether to open the printed paper or the news',
    setup: {
      enableAppModeSelectionPage: '1',
      appModeSelectionPageUrl: '{site}/choice.html',
      appModeSelectionPageVersion: '1',
    },
  },
  publications: {
    does: 'is an app of several papers, chosen on a page',
    setup: { storeIsEnable: '1', customStoreUrl: '{site}/publications.html' },
  },
  fallback: {
    does: "has the options page as a web page that speaks like the app's own",
    setup: { showNativeOptionsPageFallbackUrl: '{service}/routes/' },
  },
  'native-options': {
    does: "has the app's own pages for issues and account in place of web pages",
    setup: { showNativeOptionsPage: '1', showNativeSettingsScreen: '1' },
  },
  'web-reader': { does: 'reads the printed paper in a web page', setup: { folivoxToUse: '2' } },
  trackers: { does: 'tells every tracker that the app knows what is read', setup: trackerSettings },
  consent: {
    does: 'asks its readers first what may be done with their data',
    setup: {
      iubendaEnabled: '1',
      iubendaSiteId: '1234',
      iubendaCookiePolicyId: '5678',
      referencePrivacyLaws: 'gdpr',
    },
  },
  'silent-consent': { does: 'asks so on a page that never answers, together with `consent`' },
  tags: {
    does: 'lets its readers choose what they get messages about',
    setup: { pushTags: 'local=Local news&sport=Sport' },
  },
  'no-news': { does: 'has the printed edition alone', setup: { rssIsEnable: '2' } },
  'news-only': { does: 'has the news alone', setup: { rssIsEnable: '1', disableRssAtStartup: '0' } },
  'more-tabs': { does: 'has tabs in place of one section that can be folded' },
  'xml-menu': { does: 'sends the menu of the news in its older form, as XML' },
  'news-flash': { does: 'has one more story in its news, as old as the switch' },
  'news-moved': {
    does: 'has a story at the top of its front page that stood far below, as old as the switch',
  },
  'news-renamed': { does: 'has another name for the list of its front page, in its menu and its database' },
  'news-anew': { does: 'asks for its news to be loaded as a whole, whatever a reader has of them' },
  tutorial: { does: 'explains its news on a few pictures first' },
  ads: { does: 'has advertisements around its news and notices on its printed pages' },
  'restless-ads': { does: 'has advertisements that turn their pictures ten times a second' },
  'prying-ads': { does: 'has advertisements around its news that hear what is typed, ask, and store files' },
  'late-ads': { does: 'has advertisements around its news that lead on once the reader has left them' },
  'old-server': {
    does: 'writes flags, numbers and lists as old servers do: "0" and 0, {} and [] mean the same',
  },
} as const satisfies Record<string, Variant>

export type VariantName = keyof typeof variants

/** Papers that appear beside the sample paper: "sample-xp-north", and "north" alone in requests to the CDN. */
export const extraPapers: Record<string, Variant> = {
  north: {
    does: 'the northern edition as a paper of its own',
    setup: { paperName: 'Ellory Tidings North', xpaper: 'north', lastEdition: 'North', useCC: '2' },
  },
}

/** Readers whom the paper knows. Any other name is refused with 20. */
export type Account = {
  username: string
  password: string
  /** An older form of the password, which this account needs besides. */
  challenge?: string
  userid: string
  token: string
  /** The code of the answer: 0 accepted, 13 accepted with a warning, all others refused. */
  protError: number
  /** Milliseconds before the answer. */
  delay?: number
  /** Has paid not to see advertisements. */
  isAdFree?: true
}

export const accounts: Account[] = [
  { username: 'reader@example.com', password: 'morning', userid: '1001', token: 'tk-1001', protError: 0 },
  { username: 'refused@example.com', password: 'morning', userid: '1002', token: 'tk-1002', protError: 2 },
  { username: 'family@example.com', password: 'morning', userid: '1003', token: 'tk-1003', protError: 13 },
  {
    username: 'late@example.com',
    password: 'morning',
    userid: '1004',
    token: 'tk-1004',
    protError: 0,
    delay: 17_000,
  },
  {
    username: 'veteran@example.com',
    password: 'morning',
    challenge: 'evening',
    userid: '1005',
    token: 'tk-1005',
    protError: 0,
  },
  {
    username: 'patron@example.com',
    password: 'morning',
    userid: '1006',
    token: 'tk-1006',
    protError: 0,
    isAdFree: true,
  },
]

/** Who logs in by network address alone, where the paper allows that. */
export const officeReader = { userid: '2001', token: '' }

/** Opens an issue once for a reader who has no account, as a link in a mail does. */
export const ONE_TIME_TOKEN = 'once-1001'

/** A paper setup's name, read. */
export type Paper = {
  name: string
  /** Setup values that its switches change. */
  setup: Record<string, string>
  /** Those of them that it names one by one. */
  values: Record<string, string>
  is(variant: VariantName): boolean
  /** The paper setup under whose name its issues are handed out after a move. */
  movedTo?: string
  /** The fault that an operation suffers by name, or that issue files suffer. */
  faults: Map<string, Fault>
  /** When its switches were last changed while the server runs, in seconds since 1970; 0 for never. */
  changed: number
}

export const ISSUE_FILES = 'issue files'

const changes = new Map<string, { words: string[]; time: number }>()

/** An extra paper is named by its main paper, "-xp-" and a name of its own; both parts may carry switches, and both papers' count. */
export function readPaperName(name: string): Paper {
  const [mainPaper = ''] = name.split('-xp-')
  const own = changes.get(name)
  const inherited = mainPaper === name ? undefined : changes.get(mainPaper)
  const words = [...(inherited?.words ?? []), ...name.split(/-xp-|\./), ...(own?.words ?? [])]
  const paper: Paper = {
    name,
    setup: {},
    values: {},
    is: variant => words.includes(variant),
    faults: new Map(),
    changed: Math.max(own?.time ?? 0, inherited?.time ?? 0),
  }
  for (const word of words) {
    const [key = '', value] = word.split('=', 2)
    const fault = entry(faults, value ?? key)
    if (key === 'moved') paper.movedTo = value || 'sample'
    else if (fault) paper.faults.set(value === undefined ? ISSUE_FILES : key, fault)
    else if (value === undefined)
      Object.assign(paper.setup, (entry(extraPapers, key) ?? entry<Variant>(variants, key))?.setup)
    else paper.setup[key] = paper.values[key] = value
  }
  return paper
}

/** What a table holds under a name that came from outside, which may also be that of an object's own member. */
export function entry<T>(table: Record<string, T>, name: string): T | undefined {
  return Object.hasOwn(table, name) ? table[name] : undefined
}

/** Gives a paper setup further switches while the server runs, in place of those that it was given before. */
export function changeSwitches(name: string, words: string[]): void {
  const last = changes.get(name)?.time ?? 0
  changes.set(name, { words, time: Math.max(last + 1, Math.floor(Date.now() / 1000)) })
}
