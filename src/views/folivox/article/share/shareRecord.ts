/** What the paper's server keeps of each share: it gives the link by which others read the article. */
import type { FolivoxArticleMode } from '../../../../lib/analytics/analyticsNames'
import { FolivoxAJAX } from '../../../../lib/core/FolivoxAJAX'
import { getActivePSetup, strings } from '../../../../lib/core/Services'
import { Toast } from '../../../../lib/core/Toast'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../lib/store/model/Page'

export const SHARE_REMOTE_ERRORS = { NONE: 0, GENERIC: 1, LIMIT_REACHED: 2 } as const

export type SharedArticle = {
  editionModel: Edition
  page: Page
  article: EPaperArticle
  articleType?: FolivoxArticleMode
}

/** Links can be missing, and so can the id when something went wrong. */
export type ShareRecord = { error: number; shareid: string; publinkURL: string; publinkShortURL: string }

export async function askForShare(shared: SharedArticle): Promise<ShareRecord> {
  const answer = await FolivoxAJAX.share(getActivePSetup(), keysOf(shared))
  const text = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? `${value}` : '')
  return {
    error: Number(answer.error) || SHARE_REMOTE_ERRORS.NONE,
    shareid: text(answer.shareid),
    publinkURL: text(answer.publinkURL),
    publinkShortURL: text(answer.publinkShortURL),
  }
}

/** Tells where it went. */
export async function reportShare(shared: SharedArticle, shareId: string, shareType: string): Promise<void> {
  await FolivoxAJAX.share(getActivePSetup(), { ...keysOf(shared), shareId, shareType })
}

function keysOf({ editionModel, page, article, articleType }: SharedArticle) {
  return {
    artmode: articleType,
    issue: editionModel.getIssue(),
    edition: editionModel.getEdition(),
    filename: page.getFilename(),
    page: page.getPage(),
    section: page.getSection(),
    title: article.getTitle(),
    article: article.getXmlId(),
    type: 'share',
  }
}

export function tellRefusal(error: number): void {
  if (error === SHARE_REMOTE_ERRORS.LIMIT_REACHED) tellLimit()
  else Toast.show(strings('system_error'))
}

/** The reader has shared as often today as the paper allows. */
export function tellLimit(): void {
  Toast.show(getActivePSetup().messageMaxShare || strings('msg_max_share'))
}
