/**
 * The database files of the news. Each paper has one of its own, so that readers who have looked into another paper find
 * their news again without a network; those of the papers that were read last are kept.
 */
import { nameOnDevice } from '../../config/paperCodes'
import { getMainPSetup, getRSSActivePSetup } from '../../core/Services'
import { Database } from '../../store/Database'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { parseJson } from '../../utils/json'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { StorageUtils } from '../../utils/StorageUtils'
import { StringUtils } from '../../utils/StringUtils'

/** Of the app's own paper. */
const RSS_DB_NAME = 'rss.db'
/** Papers besides that one whose news stay on the device. */
const KEPT = 2
const STORAGE = ['rssDatabases', 'papers'] as const

export const getDatabaseFolder = (): string =>
  PlatformUtils.isIOS()
    ? `${VelmoraFileUtils.libraryDirectory}/LocalDatabase/`
    : `${VelmoraFileUtils.documentDirectory}/`

const isOwn = (paper: string) => paper === nameOnDevice(getMainPSetup())

/** Names of strange papers can hold anything. */
export function newsFileOf(paper = nameOnDevice(getRSSActivePSetup())): string {
  return getDatabaseFolder() + (isOwn(paper) ? RSS_DB_NAME : `rss_${StringUtils.getMd5(paper)}.db`)
}

async function keptPapers(): Promise<string[]> {
  const papers = parseJson((await StorageUtils.getItem(...STORAGE)) ?? '')
  return Array.isArray(papers) ? papers.filter(paper => typeof paper === 'string') : []
}

/** The paper's news are there, or on their way: those of the papers that were read longest ago make room. */
export async function keepNewsOf(paper: string): Promise<void> {
  if (isOwn(paper)) return
  const before = await keptPapers()
  if (before[0] === paper) return
  const papers = [paper, ...before.filter(other => other !== paper)]
  await StorageUtils.setItem(...STORAGE, papers.slice(0, KEPT))
  for (const left of papers.slice(KEPT)) if (!isOwn(left)) await new Database(newsFileOf(left)).delete()
}

/** False when one of them is still there. */
export async function deleteAllNews(): Promise<boolean> {
  const papers = await keptPapers()
  const files = new Set([...papers.map(newsFileOf), newsFileOf(), getDatabaseFolder() + RSS_DB_NAME])
  const isGone = await Promise.all([...files].map(path => new Database(path).delete()))
  return isGone.every(Boolean)
}
