/**
 * Reads the model of the printed paper from rows of an issue's database, and from the server's records, which have the
 * same names. Missing texts are empty, and what is no number is not a number.
 */
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { Box } from '../../store/model/Box'
import { BoxesInfo } from '../../store/model/BoxesInfo'
import { Edition } from '../../store/model/Edition'
import { EPaperArticle } from '../../store/model/EPaperArticle'
import { EPaperImage } from '../../store/model/EPaperImage'
import { ExtraLink } from '../../store/model/ExtraLink'
import { Page } from '../../store/model/Page'
import { PageJump } from '../../store/model/PageJump'
import { TitleBox } from '../../store/model/TitleBox'
import { DateUtils } from '../../utils/DateUtils'
import { isRecord, parseRecord, textOf } from '../../utils/json'
import { StringUtils } from '../../utils/StringUtils'
import { isFileName } from '../../utils/safePaths'
import { OUTDATED } from './DTOToFolivox'

export type DbRow = Readonly<Record<string, unknown>>

/** The image's address comes last, and may be missing. */
const FEWEST_EXTRA_FIELDS = 8

export const FolivoxToDTO = {
  /** Without its pages and the edition's name. */
  dbIssueToDTO(row: DbRow): Edition {
    const edition = new Edition(textOf(row.issue))
    edition.setIssueId(integerOf(row.issueId))
    edition.setDownloadTime(integerOf(row.downtime))
    edition.setUpdated(row.updated === 1)
    edition.setPaper(textOf(row.paper))
    edition.setModifyTime(DateUtils.stringToUnix(`${textOf(row.mtime)}Z`, 'YYYYMMDD HH:mm:ssZ'))
    return edition
  },

  /** Without its articles and images. */
  dbPageToDTO(row: DbRow): Page {
    const page = new Page()
    page.setPageId(integerOf(row.pageId))
    page.setIssueId(integerOf(row.issueId))
    page.setPage(textOf(row.page))
    page.setShownPage(textOf(row.shownpage) || textOf(row.page))
    page.setType(integerOf(row.type))
    page.setFilename(textOf(row.filename))
    page.setEdition(textOf(row.edition))
    page.setSection(textOf(row.section))
    // The server's index has other names for the frame.
    page.setFrameWidth(integerOf(row.frameW) || integerOf(row.w))
    page.setFrameHeight(integerOf(row.frameH) || integerOf(row.h))
    page.setExtraMd5(textOf(row.extramd5))
    page.setExtralinks(FolivoxToDTO.dbExtralinksToDTOs(textOf(row.extralinks)))
    page.setModifyTime(textOf(row.mtime))
    return page
  },

  dbImageToDTO(row: DbRow): EPaperImage {
    const image = new EPaperImage()
    const type = textOf(row.type)
    image.setBase64(textOf(row.base64image))
    image.setPageId(integerOf(row.pageId))
    image.setOutdated(type.startsWith(OUTDATED))
    image.setType(image.isOutdated() ? type.slice(OUTDATED.length) : type)
    image.setWidth(integerOf(row.sizeX))
    image.setHeight(integerOf(row.sizeY))
    return image
  },

  dbArticleToDTO(row: DbRow): EPaperArticle {
    const article = new EPaperArticle()
    const boxes = textOf(row.boxes)
    article.setPageId(integerOf(row.pageId))
    article.setXmlId(integerOf(row.xmlId))
    article.setType(textOf(row.type))
    article.setSubType(textOf(row.subtype))
    article.setTitle(unescapeHTML(textOf(row.title)))
    article.setHtml(textOf(row.html))
    article.setInc(integerOf(row.inc))
    article.setChildart(integerOf(row.childart))
    article.setPageJumps(FolivoxToDTO.dbPageJumpsToDTO(textOf(row.pj)))
    article.setBoxes(FolivoxToDTO.dbBoxesToDTO(boxes))
    article.setBoxesInfo(FolivoxToDTO.dbBoxesInfoToDTO(boxes))
    article.setTitleBox(FolivoxToDTO.dbTitleBoxToDTO(boxes))
    return article
  },

  /** From a JSON object: the jump's keyword to where it leads. A text that is none has no jumps. */
  dbPageJumpsToDTO(pj: string): PageJump[] {
    return Object.entries(parseRecord(pj)).map(([slug, jump]) => {
      const { from, to, type, artid, articlefrom }: DbRow = isRecord(jump) ? jump : {}
      const [articleId, articleFrom] = [artid, articlefrom].map(name =>
        FolivoxUtils.getArticleId(textOf(name)),
      )
      return new PageJump(slug, textOf(from), textOf(to), textOf(type), articleId, articleFrom)
    })
  },

  // An article's place on its page: "boxes@measures of the page@title,box". Parts at the end may be missing.

  dbBoxesToDTO(boxes: string): Box[] {
    const [text = ''] = boxes.split('@')
    return entriesOf(text).map(
      // Texts have left before top.
      ([id, left, top, width, height]) =>
        new Box(integerOf(id), integerOf(top), integerOf(left), integerOf(width), integerOf(height)),
    )
  },

  dbBoxesInfoToDTO(boxes: string): BoxesInfo | undefined {
    const [, text] = boxes.split('@')
    return text ? new BoxesInfo(text.split(',')) : undefined
  },

  dbTitleBoxToDTO(boxes: string): TitleBox | undefined {
    const [, , text = ''] = boxes.split('@')
    const [name, left = '', top = '', width = '', height = ''] = text.split(',')
    return name === 'title' ? new TitleBox(left, top, width, height) : undefined
  },

  dbExtralinksToDTOs(extralinks: string): ExtraLink[] {
    return entriesOf(extralinks)
      .filter(fields => fields.length >= FEWEST_EXTRA_FIELDS)
      .map(([type = '', left, top, width, height, pdfWidth, pdfHeight, content = '', imageURL]) => {
        const position = { left: integerOf(left), top: integerOf(top) }
        const size = { width: integerOf(width), height: integerOf(height) }
        const pdfSize = { width: integerOf(pdfWidth), height: integerOf(pdfHeight) }
        return new ExtraLink(type, content, imageURL, position, size, pdfSize)
      })
  },

  /** Records without a name that a page's folder can have are passed over. */
  parseIndex(index: readonly unknown[]): Page[] {
    const pages = index.filter(isRecord).map(FolivoxToDTO.dbPageToDTO)
    return pages.filter(page => isFileName(page.getFilename()))
  },
}

/** Titles come with the markup of the printed page, which can itself be written with references. */
function unescapeHTML(title: string): string {
  return StringUtils.stripHTMLTags(title).replace(/<\/?span\b[^>]*>/gi, '')
}

function entriesOf(text: string): string[][] {
  return text ? text.split(';').map(entry => entry.split(',')) : []
}

function integerOf(value: unknown): number {
  return typeof value === 'number' ? Math.trunc(value) : Number.parseInt(textOf(value), 10)
}
