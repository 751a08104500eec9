/**
 * One element of a printed page: a text, a picture, a caption, a table, an advertisement or a part of the layout. Its
 * place on the page is a list of boxes. Numbers that are not known are not numbers.
 */
import type { Box } from './Box'
import type { BoxesInfo } from './BoxesInfo'
import type { PageJump } from './PageJump'
import type { TitleBox } from './TitleBox'

export const EPaperArticleType = {
  GRAPHIC: 'Graphic',
  EDITORIAL: 'Editorial',
  ADVERTISEMENT: 'Advertisement',
  /** A caption. */
  LEGENDA: 'Legenda',
  TABLE: 'Table',
  PAGE_LAYOUT: 'Page Layout',
} as const

export class EPaperArticle {
  private pageId = Number.NaN
  /** Tells the articles of a page apart. */
  private xmlId = Number.NaN
  private type = ''
  private subType = ''
  private title = ''
  private html = ''
  private boxes: Box[] = []
  private boxesInfo?: BoxesInfo
  private titleBox?: TitleBox
  /** Counts the articles of a page. */
  private inc = Number.NaN
  /** The `xmlId` of the article on the same page that this one belongs to. */
  private childart = Number.NaN
  private pageJumps: PageJump[] = []

  setPageId(pageId: number): void {
    this.pageId = pageId
  }
  getPageId(): number {
    return this.pageId
  }
  setXmlId(xmlId: number): void {
    this.xmlId = xmlId
  }
  getXmlId(): number {
    return this.xmlId
  }
  setType(type: string): void {
    this.type = type
  }
  getType(): string {
    return this.type
  }
  setSubType(subType: string): void {
    this.subType = subType
  }
  getSubType(): string {
    return this.subType
  }
  setTitle(title: string): void {
    this.title = title
  }
  getTitle(): string {
    return this.title
  }
  setHtml(html: string): void {
    this.html = html
  }
  getHtml(): string {
    return this.html
  }
  setBoxes(boxes: Box[]): void {
    this.boxes = boxes
  }
  /** Empty ones too. */
  getBoxes(): Box[] {
    return this.boxes
  }
  setBoxesInfo(boxesInfo: BoxesInfo | undefined): void {
    this.boxesInfo = boxesInfo
  }
  getBoxesInfo(): BoxesInfo | undefined {
    return this.boxesInfo
  }
  setTitleBox(titleBox: TitleBox | undefined): void {
    this.titleBox = titleBox
  }
  getTitleBox(): TitleBox | undefined {
    return this.titleBox
  }
  setInc(inc: number): void {
    this.inc = inc
  }
  getInc(): number {
    return this.inc
  }
  setChildart(childart: number): void {
    this.childart = childart
  }
  getChildart(): number {
    return this.childart
  }
  setPageJumps(pageJumps: PageJump[]): void {
    this.pageJumps = pageJumps
  }
  getPageJumps(): PageJump[] {
    return this.pageJumps
  }

  getTopCoordinate(): Box | undefined {
    return firstBy(this.boxes, box => box.getTop())
  }

  isText(): boolean {
    return this.type === EPaperArticleType.EDITORIAL
  }
  isAd(): boolean {
    return this.type === EPaperArticleType.ADVERTISEMENT
  }
  isLayout(): boolean {
    return this.type === EPaperArticleType.PAGE_LAYOUT
  }
  /** It takes no room on the page. */
  isEmpty(): boolean {
    return this.boxes.every(box => box.isEmpty())
  }
  /** A tap on the page doesn't open it. */
  isHidden(): boolean {
    return this.subType === 'hidden'
  }

  isParent(): boolean {
    return this.pageJumps.some(jump => jump.hasTo() && jump.isParent())
  }
  isSlug(): boolean {
    return this.pageJumps.some(jump => jump.isSlug())
  }
  /** It continues a story from another page. */
  hasFrom(): boolean {
    return this.pageJumps.some(jump => jump.hasFrom())
  }

  equals(other: EPaperArticle | undefined): boolean {
    // Before its page is stored, an article has no page's number, and must equal itself all the same.
    return !!other && Object.is(this.pageId, other.pageId) && Object.is(this.xmlId, other.xmlId)
  }
}

function firstBy(boxes: Box[], sideOf: (box: Box) => number): Box | undefined {
  let first = boxes[0]
  for (const box of boxes) if (first && sideOf(box) < sideOf(first)) first = box
  return first
}
