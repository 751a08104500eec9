/** One page of an edition, with its articles, its pictures and its extras. Numbers that are not known are not numbers. */
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { BoxesInfo } from './BoxesInfo'
import type { EPaperArticle } from './EPaperArticle'
import type { EPaperImage } from './EPaperImage'
import type { ExtraLink } from './ExtraLink'

/** A double truck is two pages that lie side by side and are held as one. */
export const PageType = {
  BROADSHEET: 0,
  DOUBLE_TRUCK: 1,
  TABLOID: 2,
  TABLOID_DOUBLE_TRUCK: 3,
} as const

/** Begins the shown label of a page at which the way from section to section stops. */
export const SYMBOL_PAGE_STOP = '.'

export class Page {
  // Their numbers in the issue's database
  private issueId = Number.NaN
  private pageId = Number.NaN
  /** The label by which pages are sorted and found, such as "A01". */
  private page = ''
  private shownPage = ''
  /** On the server, and the name of the page's folder on the device. */
  private filename = ''
  private section = ''
  /** A `PageType`. */
  private type = Number.NaN
  /** As the server gives it; another time means another version of the page. */
  private modifyTime = ''
  private extralinks: ExtraLink[] = []
  private extraMd5 = ''
  // In pixels of the medium picture
  private frameWidth = Number.NaN
  private frameHeight = Number.NaN
  private edition = ''
  private articles: EPaperArticle[] = []
  private images: EPaperImage[] = []

  getIssueId(): number {
    return this.issueId
  }
  setIssueId(issueId: number): void {
    this.issueId = issueId
  }
  getPageId(): number {
    return this.pageId
  }
  setPageId(pageId: number): void {
    this.pageId = pageId
  }
  getPage(): string {
    return this.page
  }
  setPage(page: string): void {
    this.page = page
  }
  getShownPage(): string {
    return this.shownPage
  }
  setShownPage(shownPage: string): void {
    this.shownPage = shownPage
  }
  getFilename(): string {
    return this.filename
  }
  setFilename(filename: string): void {
    this.filename = filename
  }
  getSection(): string {
    return this.section
  }
  setSection(section: string): void {
    this.section = section
  }
  getType(): number {
    return this.type
  }
  setType(type: number): void {
    this.type = type
  }
  getModifyTime(): string {
    return this.modifyTime
  }
  setModifyTime(modifyTime: string): void {
    this.modifyTime = modifyTime
  }
  getExtralinks(): ExtraLink[] {
    return this.extralinks
  }
  setExtralinks(extralinks: ExtraLink[]): void {
    this.extralinks = extralinks
  }
  getExtraMd5(): string {
    return this.extraMd5
  }
  setExtraMd5(extraMd5: string): void {
    this.extraMd5 = extraMd5
  }
  getEdition(): string {
    return this.edition
  }
  setEdition(edition: string): void {
    this.edition = edition
  }

  /** The articles know the page's measures. */
  getBoxesInfo(): BoxesInfo | undefined {
    return this.articles.find(article => !article.isEmpty())?.getBoxesInfo()
  }
  getDpi(): number {
    return this.getBoxesInfo()?.getDpi() ?? PlatformUtils.defaultDpi
  }
  /** In points; in pixels while no article tells. */
  getWidth(): number {
    return this.getBoxesInfo()?.getPageWidth() ?? this.frameWidth
  }
  getHeight(): number {
    return this.getBoxesInfo()?.getPageHeight() ?? this.frameHeight
  }
  getTotalOffset(): { offsetX: number; offsetY: number } {
    const info = this.getBoxesInfo()
    return { offsetX: info?.getTotalOffsetX() ?? 0, offsetY: info?.getTotalOffsetY() ?? 0 }
  }

  /** Where an edition begins with a double truck, single pages have its width too, and count half. */
  getFrameWidth(hasDoubleTruckSize = false): number {
    return hasDoubleTruckSize && !this.isDoubleTruck() ? this.frameWidth / 2 : this.frameWidth
  }
  setFrameWidth(frameWidth: number): void {
    this.frameWidth = frameWidth
  }
  getFrameHeight(): number {
    return this.frameHeight
  }
  setFrameHeight(frameHeight: number): void {
    this.frameHeight = frameHeight
  }

  setArticles(articles: EPaperArticle[]): void {
    this.articles = articles
  }
  getAllArticles(): EPaperArticle[] {
    return this.articles
  }
  /** Without those that take no room on the page. */
  getArticles(): EPaperArticle[] {
    return this.articles.filter(article => !article.isEmpty())
  }

  setImages(images: EPaperImage[]): void {
    this.images = images
  }
  getImages(): EPaperImage[] {
    return this.images
  }
  /** None that is outdated. */
  hasPresentImage(type: string): boolean {
    return this.images.some(image => image.getType() === type && !image.isOutdated())
  }
  getImageByType(type: string): EPaperImage | undefined {
    return this.images.find(image => image.getType() === type)
  }
  /** Takes the place of an image of the same type. */
  addImage(image: EPaperImage | undefined): void {
    if (!image) return
    const replaced = image.isOutdated() ? [] : image.getTypesReplaced()
    this.images = this.images.filter(other => !other.isOutdated() || !replaced.includes(other.getType()))
    const place = this.images.findIndex(other => other.getType() === image.getType())
    if (place < 0) this.images.push(image)
    else this.images[place] = image
  }

  isDoubleTruck(): boolean {
    return this.isBroadSheetDoubleTruck() || this.isTabloidDoubleTruck()
  }
  isBroadSheetDoubleTruck(): boolean {
    return this.type === PageType.DOUBLE_TRUCK
  }
  isTabloidDoubleTruck(): boolean {
    return this.type === PageType.TABLOID_DOUBLE_TRUCK
  }

  getLowImage(): EPaperImage | undefined {
    return this.images.find(image => image.isLow())
  }
  getGraphImage(): EPaperImage | undefined {
    return this.images.find(image => image.isGraph())
  }
  getTextImage(): EPaperImage | undefined {
    return this.images.find(image => image.isText())
  }
  getGifImage(): EPaperImage | undefined {
    return this.images.find(image => image.isTextGIF())
  }
  getPNGImage(): EPaperImage | undefined {
    return this.images.find(image => image.isTextPNG())
  }
}
