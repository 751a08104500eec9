/** All settings of a paper, table by table. */
import { articleServiceSettings } from './articleServices'
import { articleSettings } from './articles'
import { identitySettings } from './identity'
import { issueSettings } from './issues'
import { loginSettings } from './login'
import { newsFeedSettings } from './newsFeed'
import { pageViewerSettings } from './pageViewer'
import { readSettings, type SettingsOf, type SetupTexts } from './rules'
import { startUpSettings } from './startUp'
import { trackingSettings } from './tracking'

/** Put together when they are needed: some of the tables may still be loading when this module is. */
const allSettings = () => ({
  ...identitySettings,
  ...startUpSettings,
  ...issueSettings,
  ...pageViewerSettings,
  ...articleSettings,
  ...articleServiceSettings,
  ...loginSettings,
  ...newsFeedSettings,
  ...trackingSettings,
})

export type PaperSettings = SettingsOf<ReturnType<typeof allSettings>>

export function readPaperSettings(texts: SetupTexts): PaperSettings {
  return readSettings(allSettings(), texts)
}
