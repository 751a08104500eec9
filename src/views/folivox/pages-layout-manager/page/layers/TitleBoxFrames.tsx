/** Frames the headlines that open their articles, to find faults in what the paper's server says of them. */
import { StyleSheet, View } from 'react-native'
import { ARTICLE_TITLE_BOX_MODE } from '../../../../../lib/config/paperSetupConstants'
import { getActivePSetup } from '../../../../../lib/core/Services'
import { type EPaperArticle, EPaperArticleType } from '../../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../../lib/store/model/Page'
import { FontText } from '../../../../shared/css/FontText'

/** `scale` leads from the page's own units to those of the screen. */
export function TitleBoxFrames({ page, scale }: { page: Page; scale: number }) {
  return page.getArticles().map(article => {
    const box = hasOpenTitle(article) && article.getTitleBox()
    if (!box) return null
    const place = {
      start: box.getLeft() * scale,
      top: box.getTop() * scale,
      width: box.getWidth() * scale,
      height: box.getHeight() * scale,
    }
    return (
      <View key={article.getXmlId()} pointerEvents="none" style={[styles.frame, place]}>
        <FontText>{article.getXmlId()}</FontText>
      </View>
    )
  })
}

function hasOpenTitle(article: EPaperArticle): boolean {
  const mode = getActivePSetup().showOpenArticleExtraOnTitleBox
  if (mode === ARTICLE_TITLE_BOX_MODE.ALL) return true
  return mode === ARTICLE_TITLE_BOX_MODE.EDITORIAL_ONLY && article.getType() === EPaperArticleType.EDITORIAL
}

const styles = StyleSheet.create({ frame: { position: 'absolute', borderWidth: 1, borderColor: 'red' } })
