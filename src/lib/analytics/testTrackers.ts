/** Stand-ins for the packages of outside services, which write down what they are told. */
import { inject } from 'vitest'
import { app } from '../core/AppValues'
import { openPaper } from '../core/testPaper'
import { Edition } from '../store/model/Edition'
import { EPaperArticle } from '../store/model/EPaperArticle'
import { Page } from '../store/model/Page'
import { OptionalPackages } from '../utils/OptionalPackages'

/**
 * Puts recorders in place of the optional tracking packages and builds a small edition to report
 * on. `openTrackedPaper` returns a live list: calls made later on any recorder are pushed to it,
 * so a test reads it after acting. An entry is the service and operation joined by a dot, then the
 * arguments, so `trackView('a', 'b')` on Chartbeat becomes `['chartbeat.trackView', 'a', 'b']`.
 */
export type Told = [operation: string, ...values: unknown[]][]

/** The sample paper with all its trackers on. */
export async function openTrackedPaper(switches = ''): Promise<Told> {
  await openPaper(inject('paper'), `sample.trackers${switches}`)
  app.facebookAppId = '1234'
  const told: Told = []
  // Any operation of any service
  const recorder = (service: string): never =>
    new Proxy(
      {},
      {
        // A promise looks for `then` on the object it resolves with. If a recorder answered with a
        // function, it would be called as a thenable and never settle, so an `await` would hang.
        get: (_, operation) =>
          operation === 'then'
            ? undefined
            : (...values: unknown[]) => void told.push([`${service}.${String(operation)}`, ...values]),
      },
    ) as never
  const [firebase, crashes, web] = ['firebase', 'crashes', 'web'].map(recorder) as [never, never, never]
  Object.assign(OptionalPackages.modules, {
    FirebaseAnalytics: { default: () => firebase },
    FirebaseCrashlytics: { default: () => crashes },
    WebAnalytics: { default: () => web },
    MatherAnalytics: {
      // Must be an ordinary function, as `MatherTracker` calls it with `new`, which an arrow
      // doesn't allow. A constructor that returns an object hands out that object instead of
      // `this`.
      MatherAnalytics: function Mather() {
        return recorder('mather')
      },
    },
    Matomo: recorder('matomo'),
    MatomoTracker: {
      default: function Matomo() {
        return recorder('matomoMas')
      },
    },
    AdobeAnalytics: { Analytics: recorder('adobe'), Config: recorder('adobeConfig') },
    FacebookSDK: { Settings: recorder('facebookSettings'), AppEventsLogger: recorder('facebook') },
    Comscore: { default: recorder('comscore') },
    ChartBeat: { default: recorder('chartbeat') },
    BlueConic: { default: recorder('blueconic') },
  })
  return told
}

/** Page A02 of yesterday's or any other issue, with one text on it. */
export function somethingToRead(issue = '20260105'): {
  edition: Edition
  page: Page
  article: EPaperArticle
} {
  const edition = new Edition(issue, 'Main')
  edition.setPaper('tidings')
  // A01 gets the id 1 and A02 the id 2. Both go into the edition, but only the second is returned.
  const [first, page] = ['A01', 'A02'].map((label, index) => {
    const page = new Page()
    page.setPageId(index + 1)
    page.setPage(label)
    page.setSection('Town')
    return page
  }) as [Page, Page]
  edition.setPages([first, page])
  const article = new EPaperArticle()
  article.setXmlId(7)
  article.setType('Editorial')
  article.setTitle('Bread %26 butter 1/2')
  return { edition, page, article }
}
