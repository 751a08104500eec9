/** All settings of a paper, table by table. */
import { mapValues } from 'es-toolkit'
import { articleServiceSettings } from './articleServices'
import { articleSettings } from './articles'
import { identitySettings } from './identity'
import { issueSettings } from './issues'
import { loginSettings } from './login'
import { newsFeedSettings } from './newsFeed'
import { pageViewerSettings } from './pageViewer'
import { readSettings, type Setting, type SettingsOf, type SetupTexts } from './rules'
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

/** A record of some settings, through which the defaults of all others are read. */
export function setupWith<Fields extends object>(fields: Fields): PaperSettings & Fields {
  defaults ??= Object.defineProperties({}, mapValues(allSettings(), defaultOf))
  return Object.assign(Object.create(defaults), fields)
}

let defaults: object | undefined

/** Read anew each time, since some depend on the device. A value that is set goes into the record. */
function defaultOf(read: Setting<unknown>, name: string): PropertyDescriptor {
  return {
    get: () => read(() => ''),
    set(value) {
      Object.defineProperty(this, name, { value, writable: true, enumerable: true, configurable: true })
    },
  }
}

export function readPaperSettings(texts: SetupTexts): PaperSettings {
  return readSettings(allSettings(), texts)
}
