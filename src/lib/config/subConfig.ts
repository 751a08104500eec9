/** Parts of a paper's setup that are configurations of their own. */
import { type KeyGroup, PaperSetupBaseConfig, type SetupMap } from './PaperSetupBaseConfig'
import { readSettings, type SettingsOf, type SettingsTable } from './settings/rules'

/** A class whose instances keep the keys of a group and have a field for each setting of a table. */
export function subConfig<Table extends SettingsTable>(group: KeyGroup, settings: Table) {
  class SubConfig extends PaperSetupBaseConfig {
    override getStorageKeys(): KeyGroup {
      return group
    }

    override async init(json?: SetupMap): Promise<boolean> {
      await super.init(json)
      Object.assign(this, readSettings(settings, await this.getTexts()))
      return true
    }
  }
  return SubConfig as new (
    pSetup: string,
    machine: string,
  ) => SubConfig & SettingsOf<Table>
}
