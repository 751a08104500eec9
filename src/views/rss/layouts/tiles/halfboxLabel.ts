import type { Article } from '../../../../lib/news/content/Article'
import { getCategoryLabel } from '../../../../lib/news/content/formatArticles'
import { StringUtils } from '../../../../lib/utils/StringUtils'

/** What a strip that names a category says, and the key by which papers give it a look of its own. */
export const halfboxLabel = ({ title }: Article) => ({
  label: getCategoryLabel(title),
  cssKey: StringUtils.getKeyFromText(title),
})
