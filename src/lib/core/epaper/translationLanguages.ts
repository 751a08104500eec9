/** The reader's preferences ask for them, and all other questions for the preferences: so this one stands apart. */
import type { PSetup } from '../../config/loadedSetups'
import { recordOf } from '../../utils/json'
import { dataOf, get } from './requests'

export async function translationsAvailable(setup: PSetup): Promise<Record<string, unknown>> {
  return recordOf(await dataOf(get(setup, { action: 'languages' })))
}
