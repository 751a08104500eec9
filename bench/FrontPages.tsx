/** The front pages of a fortnight twice: as the newsstand lists them, and as pictures alone. */
import { getGraphUrl, getTextUrl } from '../src/optionspage-package/api/pictures.ts'
import type { Issue } from '../src/optionspage-package/editions/Issue.ts'
import { AspectRatioContext } from '../src/optionspage-package/issues/AspectRatioContext.ts'
import { IssueList } from '../src/optionspage-package/issues/lists/IssueList.tsx'

const PAGE = { width: 182, height: 260 }

export const listOf = (issues: readonly Issue[]) => () => (
  <AspectRatioContext value={PAGE.width / PAGE.height}>
    <IssueList issues={issues} horizontal={false} />
  </AspectRatioContext>
)

/** Under other addresses, or they would be there already, and decoded. */
export const picturesOf = (issues: readonly Issue[]) => () => (
  <div style={{ width: '100%', overflowY: 'scroll' }}>
    {issues.map(issue => (
      <div key={issue.getIssue()} style={{ ...PAGE, position: 'relative', display: 'inline-block' }}>
        {[getGraphUrl(issue), getTextUrl(issue)].map(address => (
          <img key={address} src={`${address}&plain`} alt="" style={{ ...PAGE, position: 'absolute' }} />
        ))}
      </div>
    ))}
  </div>
)
