/** What stands above the text of an article on phones. */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Type } from '../../../../lib/style/fonts'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { articleGround } from '../articleGround'

/**
 * All can be missing. Kicker, title and byline then leave no element behind, and with it no gap;
 * the date keeps its line, though an empty one.
 */
type HeadlineProps = {
  date?: string
  title?: string
  kicker?: string
  byline?: string
  /**
   * Stands under the texts and outside their padding, so it can use the full width.
   */
  renderTopBanner?: () => ReactNode
  /**
   * Gets the byline as it is shown, with names and addresses together.
   */
  onBylinePress?: (byline: string) => void
}

export function ArticleContentHeadline({
  date = '',
  title,
  kicker,
  byline,
  renderTopBanner,
  onBylinePress,
}: HeadlineProps) {
  // One colour for all four texts, to go with the ground they share.
  const color = Css.getDefaultForegroundColor()
  const backgroundColor = articleGround()
  // The double negation turns an empty text into false: a bare '' inside a View isn't allowed in
  // React Native, where text needs a text element around it.
  return (
    <Css classes={['article-top-content']}>
      <View style={{ backgroundColor }}>
        <Css classes={['article-description']}>
          <View style={styles.texts}>
            <Css classes={['article-header-image-date']}>
              <FontText numberOfLines={1} style={{ color }}>
                {date}
              </FontText>
            </Css>
            {!!kicker && (
              <Css classes={['article-kicker']}>
                <FontText type={Type.bold} style={[styles.kicker, { color }]}>
                  {kicker}
                </FontText>
              </Css>
            )}
            {!!title && (
              <Css classes={['article-title']}>
                <FontText role="heading" type={Type.bold} style={[styles.title, { color }]}>
                  {title}
                </FontText>
              </Css>
            )}
            {!!byline && (
              <Css classes={['article-byline']}>
                <FontText style={[styles.byline, { color }]} onPress={() => onBylinePress?.(byline)}>
                  {byline}
                </FontText>
              </Css>
            )}
          </View>
        </Css>
        {renderTopBanner?.()}
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({
  /** In line with the text below. */
  texts: { paddingHorizontal: 20, paddingTop: 12, gap: 6 },
  kicker: { fontSize: 20 },
  title: { fontSize: 24 },
  byline: { fontSize: 16 },
})
