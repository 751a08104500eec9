/** The name under which a paper's menu and news lie on the device. */
import { codeOnServer } from '../config/paperCodes'
import type { PSetup } from '../core/Services'

/** Any server can claim any name: that of a server which isn't trusted gets the mark that the paper's code has. */
export function newsNameOf({ pSetup = '', paper = '' }: PSetup): string {
  return pSetup + paper.slice(codeOnServer(paper).length)
}
