/** Short forms in which the pages are written. */
import type { Article } from '../articles.ts'
import { type Block, either } from '../layout/blocks.ts'
import { picture, quote } from '../layout/furniture.ts'
import { type Inset, type StoryStyle, story } from '../layout/story.ts'

type Shape = { column?: number; least?: number; most?: number; at?: Inset['at'] }

/** The article's picture over some of its columns; it may be that much higher than wide. */
export function shot(article: Article, span: number, shape: Shape = {}): Inset {
  const { column = 0, least = span === 1 ? 0.6 : 0.4, most = span === 1 ? 1.9 : 1.1, at = 'top' } = shape
  return { block: picture(article, { least, most }), column, span, at }
}

export function saying(article: Article, column: number, at: Inset['at'] = 0.5): Inset {
  return { block: quote(article), column, span: 1, at }
}

/** A story with its picture over as many columns as suits the page, on the right or right across. */
export function told(article: Article, style: StoryStyle, shape: Shape & { spans?: number[] } = {}): Block {
  const { insets = [], ...rest } = style
  const variants = (shape.spans ?? [1, 2, 3, 4, 5]).map(span =>
    story(article, { ...rest, insets: [shot(article, span, { ...shape, column: -span }), ...insets] }),
  )
  return either(...variants)
}
