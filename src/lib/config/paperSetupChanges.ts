/** What a newer version of a paper's setup means for the running app. */
import { isEqualWith } from 'es-toolkit'
import { PaperSetupBaseConfig } from './PaperSetupBaseConfig'
import type { PaperSetupConfig } from './PaperSetupConfig'

type FieldName = keyof PaperSetupConfig

/** Changes that only a restart of the app brings into effect. */
export const KEYS_REQUIRE_RESTART: readonly string[] = [
  'pSetup',
  'paper',
  'layoutStyle',
  'layoutSubStyle',
  'folivoxToUse',
  'rssIsEnabled',
  'foliVoxIsEnabled',
  'migrate',
  'comScoreId',
  'comScorePublisherSecret',
  'comScoreAppName',
  'rempAccountURL',
  'adobeAnalyticsEnabled',
  'adobeAnalyticsConfig',
  'matherAnalyticsEnabled',
  'matomoEnabled',
  'matomoConfig',
  'matomoTrackerEnabled',
  'matomoTrackerConfig',
  'facebookAnalyticsEnabled',
  'attConfig',
  'iubendaEnabled',
  'iubendaConfig',
  'bundleUpdateAvailable',
  'resetAppBundle',
  'isGenericApp',
  'rnStyles',
  'fixButtonsBarToBottom',
  'externalXPapers',
  'pushTags',
  'useAsymmetricCardList',
  'showNativeOptionsPageFallbackUrl',
  'lockPanIfNotZoomedByDegrees',
  'showOpenArticleExtraOnTitleBox',
  'osanoEnabled',
  'osanoConfig',
] satisfies FieldName[]

/** The printed edition's buttons have changed. */
export const KEYS_LAYOUT_UPDATE: readonly string[] = ['checksum'] satisfies FieldName[]

/** Changes that no screen has to take notice of. */
export const KEYS_NO_UPDATE: readonly string[] = [
  'json',
  'pSetupFileTime',
  'checksum',
  'lastIssue',
  'lastEdition',
  'demoIssue',
  'external',
  'fileSource',
] satisfies FieldName[]

/** Where a configuration within the setup got its settings from, which doesn't matter. */
const SOURCE = ['pSetup', 'originalMachine', 'storageKey', 'json'] satisfies FieldName[]

/** The names of the current configuration's fields that the fresh one holds with another value. */
export function getDifferences(current: object, fresh: object | undefined): string[] {
  if (!fresh) return []
  const freshValues = new Map(Object.entries(fresh))
  return Object.entries(current)
    .filter(([name, value]) => !isEqualWith(value, freshValues.get(name), isIgnored))
    .map(([name]) => name)
}

/** Functions are operations, never settings. */
function isIgnored(value: unknown, _: unknown, name?: PropertyKey, owner?: unknown): true | undefined {
  const isSource = owner instanceof PaperSetupBaseConfig && SOURCE.some(field => field === name)
  return typeof value === 'function' || isSource || undefined
}
