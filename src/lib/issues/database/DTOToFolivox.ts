/** Makes rows of an issue's database from the model of the printed paper. `FolivoxToDTO` reads them back. */
import type { SqlValue } from '../../../host/sqlite/Sqlite'
import { codeOnServer } from '../../config/paperCodes'
import type { Box } from '../../store/model/Box'
import type { BoxesInfo } from '../../store/model/BoxesInfo'
import type { Edition } from '../../store/model/Edition'
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { EPaperImage } from '../../store/model/EPaperImage'
import type { ExtraLink } from '../../store/model/ExtraLink'
import type { Page } from '../../store/model/Page'
import type { PageJump } from '../../store/model/PageJump'
import type { TitleBox } from '../../store/model/TitleBox'

/** Begins the type of a picture that shows an earlier version of its page. */
export const OUTDATED = 'old '

/**
 * The row converters for pages, images and articles give bare values by position, in the order of
 * the column lists in `FolivoxEditionsManager`. A value added, dropped or moved here needs the
 * same change there, or it lands in another column.
 */
export const DTOToFolivox = {
  // The paper goes in under its server code, the form that `getIssue` searches by.
  issueDTOtoDb: (edition: Edition): SqlValue[] =>
    rowOf(
      edition.getIssueId(),
      edition.getIssue(),
      edition.getDownloadTime(),
      Number(edition.isUpdated()),
      codeOnServer(edition.getPaper()),
      readableTime(edition.getModifyTime()),
    ),

  // The id has to stay first: `insertPage` cuts it off with `slice(1)` to let the database choose
  // one.
  pageDTOtoDb: (page: Page): SqlValue[] =>
    rowOf(
      page.getPageId(),
      page.getIssueId(),
      page.getPage(),
      page.getShownPage(),
      page.getType(),
      page.getFilename(),
      page.getEdition(),
      page.getSection(),
      page.getFrameHeight(),
      page.getFrameWidth(),
      page.getExtraMd5(),
      DTOToFolivox.extralinksDTOtoDb(page.getExtralinks()),
      page.getModifyTime(),
    ),

  // An outdated "LL" is stored as "old LL", which is how `saveImages` finds the pictures to send
  // away.
  imageDTOtoDb: (image: EPaperImage): SqlValue[] =>
    rowOf(
      image.getBase64(),
      image.getPageId(),
      (image.isOutdated() ? OUTDATED : '') + image.getType(),
      image.getWidth(),
      image.getHeight(),
    ),

  articleDTOtoDb: (article: EPaperArticle): SqlValue[] =>
    rowOf(
      article.getPageId(),
      article.getXmlId(),
      article.getType(),
      article.getSubType(),
      article.getTitle(),
      article.getHtml(),
      article.getInc(),
      article.getChildart(),
      DTOToFolivox.pageJumpsDTOtoDb(article.getPageJumps()),
      DTOToFolivox.boxesAndInfoDTOtoDb(article.getBoxes(), article.getBoxesInfo(), article.getTitleBox()),
    ),

  // Jumps a and b give "{a,b}".
  pageJumpsDTOtoDb: (jumps: readonly PageJump[]): string => (jumps.length > 0 ? `{${jumps.join()}}` : '[]'),

  boxesAndInfoDTOtoDb: (boxes: readonly Box[], info?: BoxesInfo, titleBox?: TitleBox): string =>
    `${boxes.join(';')}@${info ?? ''}${titleBox ? `@${titleBox}` : ''}`,

  extralinksDTOtoDb: (extras: readonly ExtraLink[]): string => extras.join(';'),
}

/**
 * NaN marks a number that the model lacks, and becomes NULL. `Number.isNaN` converts nothing, so
 * texts pass unchanged.
 */
function rowOf(...values: (string | number)[]): SqlValue[] {
  return values.map(value => (Number.isNaN(value) ? null : value))
}

/** "20240305 04:05:06", in UTC; empty without a time. */
function readableTime(seconds: number): string {
  // `toISOString` throws on an invalid date.
  if (Number.isNaN(seconds)) return ''
  // 1709611506 seconds give "2024-03-05T04:05:06.000Z"; splitting at "T" and "." leaves the day,
  // the time and a rest that is dropped.
  const [day = '', time] = new Date(seconds * 1000).toISOString().split(/[T.]/)
  return `${day.replaceAll('-', '')} ${time}`
}
