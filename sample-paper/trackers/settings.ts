/** What the switch "trackers" sets: every tracker that the app knows, each with all that it can tell. */

const RECORDER = '{pages}/trackers'

/** Words after "$" are filled in by the app, as are those between two "#". */
const DIMENSIONS = {
  device: '$deviceType',
  issue: '$issue',
  edition: '$edition',
  page: '$page',
  article: '$articleId',
  what: '$action',
  title: '$title',
}

/**
 * Joins the pairs as they stand, without escaping, so that "$" and "#" reach the app unchanged: {
 * page: '$page', title: '$title' } becomes "page=$page&title=$title". A name or value that held
 * "&" or "=" itself would blur the pairs.
 */
const query = (values: Record<string, string>) =>
  Object.entries(values)
    .map(pair => pair.join('='))
    .join('&')

/**
 * The numbers follow the order of DIMENSIONS, from "dimension1=$deviceType" to
 * "dimension7=$title". An entry put in the middle renumbers those after it, while
 * `matomoVisitCustomDimensions` below names dimension1 by hand.
 */
const numbered = query(
  Object.fromEntries(Object.values(DIMENSIONS).map((value, place) => [`dimension${place + 1}`, value])),
)

/** Kinds of screens, with the title and the address under which the second Matomo tracker reports each. */
const SCREENS = {
  Scrolled: ['$edition, page $page', '$actionBaseURL/$edition/$issue/$page'],
  Read: ['$title', '$actionBaseURL/$edition/$issue/$page/$articleId'],
  RssDrawer: ['$displayName', '$actionBaseURL/news/$displayName'],
  RssRead: ['$articletitle', '$articlesource'],
}

/**
 * Three pairs for each screen: "Read" gives matomoTrackerReadTitle, matomoTrackerReadURL and
 * matomoTrackerReadCustomDimensions, the last with the same dimensions for all screens. `flatMap`
 * takes away one level only, so the pairs stay whole for `Object.fromEntries`.
 */
const byScreen = Object.entries(SCREENS).flatMap(([screen, [title = '', address = '']]) => [
  [`matomoTracker${screen}Title`, title],
  [`matomoTracker${screen}URL`, address],
  [`matomoTracker${screen}CustomDimensions`, numbered],
])

/**
 * The key of each list becomes part of the setting's name, so a name moved to the other list sets
 * another value.
 */
const ADOBE_NAMES = {
  Action: [
    ...['EditionLoad', 'DoubleTap', 'PinchOut', 'TextToSpeech', 'SkipToEnd', 'ToggleToPrint'],
    ...['ToggleToDigital', 'Share', 'ScrollZoom', 'LinkClick'],
  ],
  State: ['Scrolled', 'Read', 'Zoomed', 'Index', 'Optionspage'],
}

/**
 * "Share" under Action becomes adobeAnalyticsShareActionName with the value "tidings:Share", and
 * "Index" under State becomes adobeAnalyticsIndexStateName with "tidings:Index".
 */
const adobeNames = Object.entries(ADOBE_NAMES).flatMap(([kind, names]) =>
  names.map(name => [`adobeAnalytics${name}${kind}Name`, `tidings:${name}`]),
)

/**
 * Flags, numbers and lists are all strings here, as setup values are. `readPaperName` copies the
 * whole table into a paper's setup when it comes to the word "trackers", and later words win:
 * "sample.trackers.matomoEnable=0" turns that one off, but with the two words the other way round
 * it stays "1".
 */
export const trackerSettings: Record<string, string> = {
  firebaseAnalyticsCustomDimensions: query(DIMENSIONS),
  firebaseAnalyticsSendExternalId: '1',
  otherFirebaseProjects: JSON.stringify([
    {
      name: 'tidings',
      projectId: 'tidings',
      appId: '1:1234:web:1',
      apiKey: 'sample',
      measurementId: 'G-SAMPLE1',
    },
    { name: 'chain', measurementId: 'G-SAMPLE2' },
  ]),

  rempAccount: `${RECORDER}/remp`,
  ipadFacebook: '1',
  comScoreID: '1234',
  comScorePublisherSecret: 'sample',
  comScoreAppName: 'Tidings',
  matherAnalyticsEnable: '1',
  matherCustomerId: 'ma1234',
  matherSiteId: 'tidings',
  matherSendEmail: '1',

  matomoEnable: '1',
  matomoSiteId: '1',
  matomoRssSiteId: '2',
  matomoBaseURL: `${RECORDER}/matomo.php`,
  matomoVisitCustomDimensions: 'dimension1=$deviceType',
  matomoCustomDimensions: numbered,
  matomoDispatchInterval: '5',

  matomoTrackerEnable: '1',
  matomoTrackerSiteId: '3',
  matomoTrackerRssSiteId: '4',
  matomoTrackerBaseURL: `${RECORDER}/matomo.php`,
  matomoTrackerActionBaseURL: '{site}',
  matomoTrackerEditionRemapping: 'Main=Ellory&North=The North',
  ...Object.fromEntries(byScreen),

  enableAdobeAnalytics: '1',
  adobeAnalyticsPropsList: query({ ...DIMENSIONS, reader: '$userType', medium: '$medium' }),
  ...Object.fromEntries(adobeNames),

  chartbeatAccountId: '1234',
  chartbeatDomain: 'ellory.example',
  chartbeatRssEnabled: '1',
  chartbeatEpaperEnabled: '1',
  chartbeatSectionRssProperties: 'category',
  chartbeatSectionEpaperProperties: 'section,edition',
  chartbeatAuthorRssProperties: 'byline',
  chartbeatAuthorEpaperProperties: 'byline',
  chartbeatRssTitleKeys: 'articletitle,displayName',
  chartbeatEpaperTitleKeys: 'title,page',
  chartbeatRssScreenKey: '#category#/#articletitle#',
  chartbeatEpaperScreenKey: '#issue#/#page#',
  chartbeatRssCustomData: 'device=$deviceType',
  chartbeatEpaperCustomData: 'device=$deviceType&edition=$edition',

  blueConicEnabled: '1',
  blueConicUserProfileProperties: 'device=$deviceType',
  blueConicViewProfileProperties: 'page=$page&title=$title',
}
