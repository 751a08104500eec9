/**
 * A paper's code names its folders, its issues in the index, its fonts and texts. Any server can claim any code: that of a
 * server which isn't trusted gets the server's mark, so that its pages never take the place of another paper's.
 */
import { StringUtils } from '../utils/StringUtils'
import { isTrustedServer, originOf } from '../utils/trustedServer'
import type { PSetup } from './loadedSetups'
import { getPublicationsManager } from './PublicationsManager'

const MARK = '@'
/** Hexadecimal digits. Servers with the same short mark are found within seconds. */
const MARK_LENGTH = 16

export async function codeOnDevice(code: string, server: string): Promise<string> {
  await getPublicationsManager().whenLoaded()
  if (isTrustedServer(server)) return code
  return `${code}${MARK}${StringUtils.getMd5(originOf(server) ?? '').slice(0, MARK_LENGTH)}`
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
