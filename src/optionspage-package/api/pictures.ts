/** The addresses of an issue's front page: as one small picture, or as the two layers of a large one. */
import type { Issue } from '../editions/Issue'
import { addParamsToURL, addProtocol } from '../utils/addresses'
import { API } from './API'

export const getLowUrl = (issue: Issue): string => getResUrl(issue, 'bblow')
export const getGraphUrl = (issue: Issue): string => getResUrl(issue, 'graph')
/** Lies over the graphic layer. */
export const getTextUrl = (issue: Issue): string => getResUrl(issue, 'text')

/** Empty when the issue names no server. */
function getResUrl(issue: Issue, type: string): string {
  const domain = issue.getSiteDomainCDN() || issue.getSiteDomain()
  const address = `${addProtocol(domain)}/${API.getPath()}`
  if (!domain || !URL.canParse(address)) return ''
  return addParamsToURL(address, {
    ...API.getDeviceParams(),
    ...API.getParams(),
    action: 'issueImage',
    type,
    pSetup: issue.getPSetup(),
    issue: issue.getIssue(),
    crc: issue.getFilename(),
    // The server decodes it twice.
    edition: encodeURIComponent(issue.getEdition()),
    mtime: issue.getLastClosed() ?? '',
  })
}
