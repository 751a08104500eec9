/** What badges say: "edition" and "issue" stand for the issue's labels. */
import { NEW_LINE } from '../../style/commonStyles'

export const EDITION = 'edition'
export const ISSUE = 'issue'
export const EDITION_AND_ISSUE = `${EDITION}${NEW_LINE}-${NEW_LINE}${ISSUE}`
