/*
 * Builds several configurations from small setups and checks them after init: the fields that the
 * settings tables derive, and the json that the configuration keeps. Rows with an empty setup pin
 * down the defaults.
 */
import { expect, test } from 'vitest'
import { DateUtils } from '../utils/DateUtils'
import { FeedbackConfig } from './FeedbackConfig'
import type { PaperSetupBaseConfig, SetupMap } from './PaperSetupBaseConfig'
import { AdobeAnalyticsConfig } from './trackers/AdobeAnalyticsConfig'
import { ChartbeatConfig } from './trackers/ChartbeatConfig'
import { MatomoConfig } from './trackers/MatomoConfig'
import { MatomoTrackerConfig } from './trackers/MatomoTrackerConfig'

const { DAY_IN_MILLS: DAY } = DateUtils

// A "0" isn't treated alike everywhere: for the lower date range it gives the default of one day,
// while activeDaysToShow stays 0. In the edition remapping the name before "=" keeps its "%20", so
// a lookup needs the encoded form.
test.each<[SubConfig: new (pSetup: string, machine: string) => PaperSetupBaseConfig, SetupMap, object]>([
  [
    FeedbackConfig,
    {},
    {
      showDontShowAgainFirstDialog: false,
      showDontShowAgain: true,
      lowerActiveDateRange: DAY,
      upperActiveDateRange: 3 * DAY,
      totalDaysToShowFirstTime: 15,
      resetTimestamp: '00000000000000',
    },
  ],
  [
    FeedbackConfig,
    {
      feedbackLowerActiveDateRange: '0',
      feedbackActiveDaysToShow: '0',
      feedbackTotalDaysToShow: '20',
      feedbackResetTimestamp: '20240105',
    },
    {
      lowerActiveDateRange: DAY,
      activeDaysToShow: 0,
      totalDaysToShowFirstTime: 20,
      resetTimestamp: '20240105000000',
    },
  ],
  [AdobeAnalyticsConfig, { adobeAnalyticsPageContentType: 'page' }, { firstPageContentType: 'page' }],
  [ChartbeatConfig, { chartbeatRssTitleKeys: 'title,,headline' }, { rssTitleKeys: ['title', 'headline'] }],
  [ChartbeatConfig, {}, { rssTitleKeys: [], accountId: '' }],
  [MatomoConfig, { matomoDispatchInterval: '12.5' }, { dispatchInterval: 12.5 }],
  [
    MatomoTrackerConfig,
    { matomoTrackerEditionRemapping: 'Main%20Edition=Main', matomoTrackerRssReadTitle: '$title' },
    {
      editionRemapping: { 'Main%20Edition': 'Main' },
      titles: { scrolled: '', read: '', rss_drawer: '', rss_read: '$title' },
    },
  ],
])('%o reads %o', async (SubConfig, setup, expected) => {
  const config = new SubConfig('sample', 'paper.example')
  // The paperName belongs to none of these key groups. It is mixed into every setup so that the
  // json check below fails if a configuration keeps a foreign key.
  expect(await config.init({ ...setup, paperName: 'not its own' })).toBe(true)
  // Matches a subset, so a row lists only the fields it is about.
  expect(config).toMatchObject(expected)
  expect(config.json).toEqual(setup)
})
