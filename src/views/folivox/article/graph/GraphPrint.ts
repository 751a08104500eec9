/** Puts an article as it was printed on a sheet of the reader's own paper. */
import type { RefObject } from 'react'
import type { ViewInstance } from 'react-native'
import { getActivePSetup } from '../../../../lib/core/Services'
import { PdfUtils, PRINT_DPI } from '../../../../lib/issues/PdfUtils'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import type { ArticleGraph } from './ArticleGraph'

/** In inches. */
const TEXT_MARGIN = 0.3
/** For the header, and the room between the parts. */
const RESERVED_HEIGHT = 0.6

/** Milliseconds. */
const POLL = 500
const PATIENCE = 30_000

export class GraphPrint {
  constructor(
    private readonly graph: ArticleGraph,
    private readonly crop: RefObject<ViewInstance | null>,
  ) {}

  /** Once the pictures in high resolution have come or failed, or after a while. */
  async isReady(): Promise<void> {
    const start = Date.now()
    do await new Promise(resolve => setTimeout(resolve, POLL))
    while (this.graph.hrBoxLoadedCount < this.#expected() && Date.now() - start <= PATIENCE)
  }

  #expected(): number {
    const { article, page } = this.graph.props
    const hasTextTiles = page.getGifImage() && !page.getTextImage()?.isTextPDF()
    return article.getBoxes().length * (hasTextTiles ? 2 : 1)
  }

  /** Empty when there is nothing to print. */
  async getHtml(): Promise<string> {
    if (!this.crop.current) return ''
    try {
      const { width, height } = PdfUtils.getPDFPageInches()
      const path = await this.#getImage(width, height)
      return path && this.#writeHtml(path, width, height, TEXT_MARGIN)
    } catch {
      return ''
    }
  }

  /** Fills what the texts leave of a page, whose size is given in inches. */
  async #getImage(width: number, height: number): Promise<string> {
    const { addDisclaimer, copyright } = getActivePSetup()
    const heightOf = async (text?: string) =>
      (text && (await StringUtils.textSize(text, width * PRINT_DPI))?.height) || 0
    const texts = (await heightOf(addDisclaimer)) + 2 * (await heightOf(copyright))
    const size = {
      width: width * PRINT_DPI,
      height: (height - RESERVED_HEIGHT) * PRINT_DPI - texts,
      margin: 0,
      scale: (PlatformUtils.printDefaultDpi / PlatformUtils.defaultDpi) * FolivoxUtils.getZoomingFactor(),
    }
    try {
      if (this.crop.current) return await PdfUtils.print(this.crop.current, size)
    } catch {
      // The reader finds the article as it was.
    }
    this.graph.resetScale()
    return ''
  }

  #writeHtml(path: string, width: number, height: number, margin: number): string {
    const { headerHtml = '', disclaimerHtml = '', copyrightHtml = '', css } = this.graph.props
    const page = PlatformUtils.isIOS()
      ? 'max-width: 100%; max-height: 100%'
      : `width: ${width}in; height: ${height}in`
    return `<!DOCTYPE html><html><head><meta charset="utf-8"><style>
      @media print { body { ${page} } @page { margin: 0in } }
      #header_info { margin: ${margin}in ${margin}in 0 }
      #footer_copyright { margin: 0 ${margin}in ${margin}in }
      #footer_disclaimer { margin: 0 ${margin}in }
      ${css?.customCss ?? ''}</style></head>
      <body${PlatformUtils.isRTL() ? ' dir="rtl"' : ''} style="${BODY}">
      ${headerHtml}<div style="${PICTURE}; margin: ${margin}in"><img src="${path}" style="width: 100%; height: 100%; object-fit: contain"></div>
      ${disclaimerHtml}${copyrightHtml}</body></html>`
  }
}

const BODY = 'padding: 0; margin: 0; display: flex; flex-direction: column; justify-content: space-between'
const PICTURE = 'flex: 1; min-height: 0; display: flex; justify-content: center; align-items: center'
