/** The texts that a paper's server sends: which of them count. */
import { NO_TIME } from '../lib/config/settings/startUp'
import { LocaleHelper } from './LocaleHelper'
import type { Texts } from './translations'

/**
 * Takes the paper's newest pack over as soon as it comes, for all who read it, and tells whether one has come. A pack that
 * can't be fetched stays due.
 */
export async function renewPack(
  fileTime: number | undefined,
  namespace: string,
  fetch: () => Promise<Texts | undefined>,
): Promise<boolean> {
  if (fileTime === undefined) return false
  const isNewer = fileTime > (await LocaleHelper.getFiletime(namespace))
  const pack = isNewer ? await fetch() : fileTime === NO_TIME ? {} : undefined
  if (pack) await LocaleHelper.setLanguagePack(pack, namespace)
  // A wrong time, which may lie in the future, must not keep later texts away.
  if (pack || !isNewer) await LocaleHelper.setFiletime(fileTime, namespace)
  return isNewer && Boolean(pack)
}
