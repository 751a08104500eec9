import { EventRegister } from '../../lib/core/EventRegister'
import { Events } from '../Events'
import type { Issue } from '../editions/Issue'
import { LiveConfig } from '../settings/LiveConfig'
import type { IssueCallbacks } from './ContainerProps'

/** Some papers have pages elsewhere in place of their issues, and some editions another name in the app. */
export function pressIssue(issue: Issue, { onIssuePress }: IssueCallbacks = {}): void | Promise<void> {
  const setup = LiveConfig.getPSetup()
  const link = setup.xpaperUniversalLinks[issue.getPSetup()]
  if (link) {
    const url = link
      .replaceAll('##issue##', () => issue.getIssue())
      .replaceAll('##edition##', () => issue.getEdition())
      .replaceAll('##pSetup##', () => issue.getPSetup())
    EventRegister.emit(Events.ON_EXTERNAL_LINK_CLICK, { url })
    return
  }
  // An empty link lets the issue through as it is.
  if (link === undefined) issue.setEdition(setup.nameInApp(issue.getEdition()))
  return onIssuePress?.(issue)
}
