/**
 * A paper's code names its folders, its issues in the index, its fonts and texts. Any server can claim any code: that of a
 * server which isn't trusted gets the server's mark, so that its pages never take the place of another paper's.
 */
import { StorageUtils } from '../utils/StorageUtils'
import { StringUtils } from '../utils/StringUtils'
import { isTrustedServer, originOf } from '../utils/trustedServer'
import type { PSetup } from './loadedSetups'
import { getPublicationsManager } from './PublicationsManager'

const MARK = '@'
/** Hexadecimal digits. Servers with the same short mark are found within seconds. */
const MARK_LENGTH = 16
const FORMER_MARK_LENGTH = 8

/** The short marks that are still in use, by server. */
const FORMER_MARKS = 'paperMarks'

/** An earlier version of the app has kept papers of this server under a short mark: what it has stored is found again. */
export async function noteFormerMark(server: string): Promise<void> {
  const origin = originOf(server) ?? ''
  const mark = StringUtils.getMd5(origin).slice(0, FORMER_MARK_LENGTH)
  const isTaken = Object.values(await StorageUtils.multiGet(FORMER_MARKS)).includes(mark)
  if (!isTaken) await StorageUtils.setItem(FORMER_MARKS, origin, mark)
}

export async function codeOnDevice(code: string, server: string): Promise<string> {
  await getPublicationsManager().whenLoaded()
  if (isTrustedServer(server)) return code
  const origin = originOf(server) ?? ''
  const former = await StorageUtils.getItem(FORMER_MARKS, origin)
  return `${code}${MARK}${former || StringUtils.getMd5(origin).slice(0, MARK_LENGTH)}`
}

/** By which the paper's own server knows it. */
export function codeOnServer(code: string): string {
  return code.split(MARK)[0] ?? code
}

/** Empty for a trusted server's paper. */
export function markOf(code: string): string {
  return code.slice(codeOnServer(code).length)
}

/** Of the paper's setup, under which its menu, news and buttons and the reader's place in it are kept. */
export function nameOnDevice({ pSetup = '', paper = '' }: PSetup): string {
  return pSetup + markOf(paper)
}
