/** The paper's setup: the settings that the app starts with, and what has changed in them since. */
import { json, type Operation, type Question, text } from './answers.ts'
import { issueDate } from './issueDates.ts'
import { chooseEdition } from './issues.ts'
import { oldSetting } from './oldForm.ts'
import { paperFonts, paperStyles } from './paperLook.ts'

/** Of the logic bundle that the server can hand out. */
export const NEWEST_LOGIC = '002'

/** Of the icons, logos and style sheets that the app keeps beside its own. */
export const HYBRID_VERSION = '1'

/** Seconds since 1970 at which the setup and its files were last edited. */
export const EDITED = 1_704_412_800

/** The time of the paper's usual look: any other that a switch brings is newer. */
const FIRST_LOOK = '1'

/** Every setting under the name and in the form in which the app reads it: texts, with "1" and "0" for flags. */
export function paperSetup({ query, paper, address, origin, pagesOrigin, site, service }: Question) {
  const setup = {
    layoutStyle: 'sample',
    layoutSubStyle: 'base',
    machine: origin,
    paper: 'smp',
    xpaper: 'smp',
    paperName: 'The Ellory Tidings',
    language: '0',
    copyright: '$$year The Ellory Tidings',
    poweredBy: 'Set and printed on Quay Street',
    poweredByurl: `${site}/advertisement.html`,
    emailSubject: '<papername>: <title>',
    // The printed paper and the news both exist, and the printed paper opens first.
    rssIsEnable: '3',
    disableRssAtStartup: '1',
    rssConfigFileTimestamp: `${Math.max(EDITED, paper.changed)}`,
    baseRssUpdateUrl: `${origin}/app/endpoint.php?action=newsUpdate&pSetup=${encodeURIComponent(paper.name)}`,
    webviewAllowAutoplay: '1',
    udbDatabase: 'smpdb',
    protectSite: '0',
    validateSite: '0',
    userIP: address,
    isAllowedIP: '0',
    lastIssue: issueDate(0),
    lastEdition: chooseEdition(query, paper),
    lastPSetup: paper.name,
    loadEditionsUrl: `${origin}/editions.json`,
    cdnEnabled: '0',
    cdnServer: '',
    cdnVersion: '0',
    useCC: '1',
    downloadMultiZips: '1',
    optionPage: '0',
    optionPageUrl: `${service}/optionspage.stable.1/options.php`,
    siteDomain: `${site}/reader.html`,
    translationAvailable: '1',
    enableTextToSpeechPlayer: '1',
    cssFilesToAdd: 'night',
    customFonts: JSON.stringify(paperFonts(pagesOrigin)),
    customFontsFileTimestamp: FIRST_LOOK,
    rnStyles: JSON.stringify(paperStyles),
    rnStylesFileTimestamp: FIRST_LOOK,
    enableSessionCollection: '1',
    enableSessionAutoUpload: '1',
    hybridVersion: HYBRID_VERSION,
    sslCertificateTimestamp: `${EDITED}`,
    bundleUpdateAvailable: '0',
    pSetupTime: `${Math.max(EDITED, paper.changed)}`,
  }
  const switched = Object.entries(paper.setup).map(([name, value]) => [
    name,
    value
      .replaceAll('{origin}', origin)
      .replaceAll('{pages}', pagesOrigin)
      .replaceAll('{site}', site)
      .replaceAll('{service}', service),
  ])
  const all = { ...setup, ...Object.fromEntries(switched) }
  const hasNewestLogic = (query.get('bundleVersion') ?? '') >= NEWEST_LOGIC
  if (hasNewestLogic) all.bundleUpdateAvailable = '0'
  return all as typeof setup & Record<string, string | undefined>
}

/** Names as they are, values encoded, joined like a query. */
export const setupText: Operation = question => {
  const isOld = question.paper.is('old-server')
  const pairs = Object.entries(paperSetup(question)).map(([name, value = '']) => {
    return `${name}=${encodeURIComponent(isOld ? oldSetting(name, value) : value)}`
  })
  return text(pairs.join('&'))
}

/** What the setup has a time of: the query key under which the app sends its own, the setting, the name in the answer. */
const TIMED = [
  ['pSetupFileTime', 'pSetupTime', 'pSetup'],
  ['rssIndexFileTime', 'rssConfigFileTimestamp', 'rssIndex'],
  ['customLanguagePackFileTime', 'customLanguagePackFileTimestamp', 'customLanguagePack'],
  ['customFontsFileTime', 'customFontsFileTimestamp', 'customFonts'],
  ['rnStylesFileTime', 'rnStylesFileTimestamp', 'rnStyles'],
  ['sslCertificateFileTime', 'sslCertificateTimestamp', 'sslCertificate'],
] as const

export const setupChanges: Operation = question => {
  const { query } = question
  const setup = paperSetup(question)
  const times = TIMED.map(([key, setting, name]) => {
    const time = Number(setup[setting] ?? -1)
    return { name, time, isNewer: time > Number(query.get(key) ?? -1) }
  })
  return json({
    filetimes: Object.fromEntries(times.map(({ name, time }) => [`${name}Time`, time])),
    ...Object.fromEntries(times.map(({ name, isNewer }) => [`${name}Updated`, isNewer])),
    hybridUpdated: query.get('hybridVersion') !== setup.hybridVersion,
    newBundleAvailable: setup.bundleUpdateAvailable === '1',
    forceRestart: setup.forceRestart === '1',
    lastIssue: setup.lastIssue,
    lastEdition: setup.lastEdition,
    lastPSetup: setup.lastPSetup,
    demoIssue: setup.demoIssue ?? '',
    userIP: setup.userIP,
    isAllowedIP: setup.isAllowedIP === '1',
    cdnEnabled: setup.cdnEnabled === '1',
    cdnServer: setup.cdnServer,
    cdnVersion: Number(setup.cdnVersion),
    // The app takes these two only from an answer that has them.
    migrate: setup.migrate && setup.migrate === '1',
    showNativeOptionsPageFallbackUrl: setup.showNativeOptionsPageFallbackUrl,
  })
}
