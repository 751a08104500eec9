/**
 * A page's pictures. The small one, the first that the reader sees, holds the words as well; the sharper one comes without
 * them, so it waits until its text is drawn, and then both take the place of the first.
 */
import { useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { EPaperImageType } from '../../../../lib/store/model/EPaperImage'
import { PageImage } from './layers/PageImage'
import { PageText, type PageTextProps } from './layers/PageText'

type PagePicturesProps = Omit<PageTextProps, 'onDrawn' | 'isVisible' | 'style'> & {
  /** Which of the sharper pictures are drawn. */
  hasGraph: boolean
  hasText: boolean
  style: StyleProp<ViewStyle>
}

const NOTHING = { graph: false, text: false }

export function PagePictures({ hasGraph, hasText, style, ...text }: PagePicturesProps) {
  const { page } = text
  const [drawn, setDrawn] = useState(NOTHING)
  // They begin anew when they come back.
  if ((drawn.graph && !hasGraph) || (drawn.text && !hasText)) setDrawn(NOTHING)
  const isSharp = drawn.graph && drawn.text
  return (
    <View
      accessible
      // Some lie out of view. The number over the one in view is a heading.
      aria-hidden
      accessibilityRole="image"
      accessibilityLabel={page.getShownPage() || page.getPage()}
      style={style}
    >
      <PageImage page={page} type={EPaperImageType.LOW} style={style} isCovered={isSharp} />
      {hasGraph && (
        <PageImage
          page={page}
          type={EPaperImageType.GRAPH}
          style={[style, !isSharp && styles.invisible]}
          onDrawn={() => setDrawn(drawn => ({ ...drawn, graph: true }))}
        />
      )}
      {hasText && (
        <PageText
          {...text}
          style={style}
          isVisible={drawn.text}
          onDrawn={() => setDrawn(drawn => ({ ...drawn, text: true }))}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({ invisible: { opacity: 0 } })
