/** Something on a page that opens when it is tapped: a link, a video, a gallery, another page, issue or article. */
import type { Size } from '../../../host/screen/Screen'
import { StringUtils } from '../../utils/StringUtils'

/** What an extra opens. `POINTER` and `ADDON` open nothing by themselves. */
export const PageExtraType = {
  MAIL: 'mailto:',
  /** A web address, drawn as a rectangle. */
  URL: 'url',
  /** An address that the system opens. */
  OPEN_APP: 'openApp',
  OPEN_ISSUE: 'openIssue',
  OPEN_ARTICLE: 'openArticle',
  BRIGHT_COVE: 'brightcove',
  /** A web address, drawn as an icon. */
  EXTERNAL_URL: 'externalurl',
  /** The label of a page in the same edition. */
  PAGE: 'page',
  YOUTUBE: 'youtube',
  VIDEO: 'video',
  GALLERY: 'gallery',
  POINTER: 'pointer',
  ADDON: 'addon',
  VIDEO_WEB: 'videoweb',
  PHONE: 'phone',
} as const

export type Position = { left: number; top: number }

/** Web addresses can ask for an issue or an article of the paper by these keys, the first one before the other. */
const KEYS_IN_ADDRESSES = [PageExtraType.OPEN_ISSUE, PageExtraType.OPEN_ARTICLE]

export class ExtraLink {
  /** Pages ask for it very often. */
  #asked?: { type: string; content: string; answer: string }

  constructor(
    private type: string,
    /** An address, a page's label, or what names a video or a gallery. */
    private content: string,
    /** An icon of its own. */
    private imageURL = '',
    private coordinates: Position,
    private size: Size,
    /** The page on which position and size are measured. */
    private pdfSize: Size,
  ) {}

  getType(): string {
    const { type, content } = this
    if (this.#asked?.type !== type || this.#asked.content !== content)
      this.#asked = { type, content, answer: this.#readType() }
    return this.#asked.answer
  }
  #readType(): string {
    const isAddress = this.type === PageExtraType.URL || this.type === PageExtraType.EXTERNAL_URL
    if (!isAddress || !this.content) return this.type
    const { getParams } = StringUtils.segmentUrl(StringUtils.decodeURIComponent(this.content))
    return KEYS_IN_ADDRESSES.find(key => Object.hasOwn(getParams, key)) ?? this.type
  }
  /** Without a look at what its address asks for. */
  getStoredType(): string {
    return this.type
  }
  getContent(): string {
    return this.content
  }
  getImageURL(): string {
    return this.imageURL
  }
  getCoordinates(): Position {
    return this.coordinates
  }
  getSize(): Size {
    return this.size
  }
  getPdfSize(): Size {
    return this.pdfSize
  }

  /** As pages are stored. */
  toString(): string {
    const { type, coordinates, size, pdfSize, content, imageURL } = this
    return [
      ...[type, coordinates.left, coordinates.top, size.width, size.height],
      ...[pdfSize.width, pdfSize.height, content, imageURL],
    ].join()
  }
}
