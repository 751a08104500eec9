/**
 * Links can open one stranger's paper after the other, and each server's setup, texts and lists lie on the device. They go with
 * the last issue of its papers.
 */

import { LANGUAGE_PACK_BASE_STORAGE_NAME as TEXTS } from '../../../locale/LocaleHelper'
import { parseXpSetup } from '../../config/extraPapers'
import type { Publication } from '../../config/Publication'
import { codeOnDevice } from '../../config/paperCodes'
import { paperCopies } from '../../config/paperCopies'
import { API } from '../../core/API'
import { getActivePSetup, getPublicationsManager } from '../../core/Services'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { isStrangers, originOf } from '../../utils/trustedServer'

/** Not for the paper that is open. */
export async function clearPastVisits(): Promise<void> {
  const strangers = getPublicationsManager()
    .getPublications()
    .filter(one => isStrangers(one.machine))
  if (strangers.length === 0) return
  const issues = await FolivoxDatabasesManager.getAllIssues()
  const inUse = [getActivePSetup().originalMachine ?? '', ...issues.map(issue => issue.getMachine())]
  const servers = new Set(inUse.map(originOf))
  for (const publication of strangers)
    if (!servers.has(originOf(publication.machine))) await forget(publication)
}

async function forget({ psetup, machine, paper, xpaper }: Publication): Promise<void> {
  const mark = await codeOnDevice('', API.getServer(machine))
  const marked = [psetup, parseXpSetup(psetup).mainpSetup].map(name => name + mark)
  const codes = [paper, xpaper]
    .filter(code => code.endsWith(mark))
    .flatMap(code => [code, `${code}_${TEXTS}`])
  const names = new Set([`${psetup}-${API.getServer(machine)}`, ...marked, ...codes])
  for (const copies of Object.values(paperCopies)) for (const name of names) await copies.remove(name)
  await getPublicationsManager().deletePublication(psetup, machine)
}
