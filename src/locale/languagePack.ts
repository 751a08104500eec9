/** The texts that a paper's server sends: which of them count. */
import { NO_TIME } from '../lib/config/settings/startUp'
import { LocaleHelper } from './LocaleHelper'
import type { Texts } from './translations'

/** The paper's pack, and the file time to record with it: a pack that could not be fetched stays due. */
export async function currentPack(
  fileTime: number | undefined,
  namespace: string,
  fetch: () => Promise<Texts | undefined>,
): Promise<{ pack: Texts; time: number }> {
  const [storedTime, stored] = await Promise.all([
    LocaleHelper.getFiletime(namespace),
    LocaleHelper.getLanguagePack(namespace),
  ])
  const time = fileTime ?? storedTime
  if (time === NO_TIME) return { pack: {}, time }
  if (!(time > storedTime)) return { pack: stored, time }

  const fetched = await fetch()
  return fetched ? { pack: fetched, time } : { pack: stored, time: storedTime }
}
