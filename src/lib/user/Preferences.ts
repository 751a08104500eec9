/** Preferences in memory and in the store, as a table of them says. */
import type { PSetup } from '../core/Services'
import { keyText, type PreferencesOf, type PreferencesTable, type Source } from './preferenceRules'

type Store = {
  SP: { keys: Record<string, string> }
  getItems(keys: readonly string[]): Promise<Record<string, string>>
  setItem(key: string, value: unknown): Promise<void>
}

/** A class whose instances have a field for each row. Table and store are asked for once all modules are there. */
export function preferencesClass<Table extends PreferencesTable>(
  getTable: () => Table,
  getStore: () => Store,
) {
  class Preferences {
    protected async load(setup: PSetup): Promise<void> {
      const { SP, getItems } = getStore()
      // Other papers have left values of their own beside them, of any length.
      const ofPaper = Object.values(getTable()).flatMap(({ key }) => (key ? [keyText(key)] : []))
      const texts = new Map(Object.entries(await getItems([...Object.values(SP.keys), ...ofPaper])))
      const stored: Source['stored'] = (key, otherwise = '') => texts.get(keyText(key)) ?? otherwise
      for (const [name, { read }] of Object.entries(getTable())) {
        Object.assign(this, { [name]: read({ stored, setup }) })
      }
    }

    /** The field has the value at once. Resolves when it is stored. */
    async set<Name extends keyof Table & string>(
      name: Name,
      value: PreferencesOf<Table>[Name],
    ): Promise<void> {
      Object.assign(this, { [name]: value })
      const { key, write = asStored } = getTable()[name] ?? {}
      if (key) await this.store(keyText(key), write(value))
    }

    protected store(key: string, value: unknown): Promise<void> {
      return getStore().setItem(key, value)
    }
  }
  return Preferences as new () => Preferences & PreferencesOf<Table>
}

function asStored(value: unknown): unknown {
  return typeof value === 'boolean' ? Number(value) : value
}
