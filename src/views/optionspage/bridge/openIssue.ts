/** Opens an issue that the reader has chosen on a page outside the reader itself. */
import { isVisited } from '../../../lib/config/loadedSetups'
import { EventRegister } from '../../../lib/core/EventRegister'
import { openPaper } from '../../../lib/core/openPaper'
import { getActivePSetup } from '../../../lib/core/Services'

export type ChosenIssue = {
  pSetup?: string
  issue?: string
  edition?: string
  orNewest?: boolean
  /** The paper's server. */
  server?: string
}

type Options = {
  /** The paper is none of the app's own publications. */
  external?: boolean
  /** Called as soon as the paper is there, before anything else changes. */
  onPaperLoaded(): void
}

/** False when the paper can't be had: then nothing has changed. Of several issues the last one opens. */
export async function openIssue(chosen: ChosenIssue, { external = false, onPaperLoaded }: Options) {
  const { issue, edition, orNewest, ...paper } = chosen
  // A stranger's page leads to his own papers alone.
  const isNamed = !isVisited(getActivePSetup())
  const { config: setup, isOvertaken } = await openPaper({ ...paper, external, isNamed, onPaperLoaded })
  if (setup) EventRegister.emit('FOLIVOX_DOWNLOAD_EDITION', { issue, edition, orNewest, setup })
  return setup !== undefined || isOvertaken === true
}
