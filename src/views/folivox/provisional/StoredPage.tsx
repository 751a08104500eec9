/** One page of an issue, as sharp as the files that are on the device allow. */
import { useState } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import { PdfPage } from '../../../host/pdf/PdfPage'
import type { EPaperImage } from '../../../lib/store/model/EPaperImage'
import type { Page } from '../../../lib/store/model/Page'
import { VelmoraFileUtils } from '../../../lib/store/VelmoraFileUtils'
import { colors } from '../../../lib/utils/colors'

type StoredPageProps = { page: Page; width: number; height: number }

export function StoredPage({ page, width, height }: StoredPageProps) {
  const [isLowShown, setLowShown] = useState(false)
  const [isTextDrawn, setTextDrawn] = useState(false)
  const [low, graph, text] = [page.getLowImage(), page.getGraphImage(), page.getTextImage()]
  const drawn = page.getPNGImage() ?? page.getGifImage()
  const hasText = drawn !== undefined || isTextDrawn
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={page.getShownPage() || page.getPage()}
      style={[styles.page, { width, height }]}
    >
      {low && <Layer image={low} onLoadEnd={() => setLowShown(true)} />}
      {/* All the rest would only make the reader wait longer for his first sight of the page. */}
      {(isLowShown || !low) && (
        // Without its text the sharper picture shows less than the first one.
        <View style={[StyleSheet.absoluteFill, { opacity: hasText ? 1 : 0 }]}>
          {graph && text && <Layer image={graph} />}
          {drawn && <Layer image={drawn} />}
          {graph && !drawn && text?.isTextPDF() && (
            <PdfPage
              path={pathOf(text)}
              size={{ width, height }}
              style={StyleSheet.absoluteFill}
              onDrawn={() => setTextDrawn(true)}
            />
          )}
        </View>
      )}
    </View>
  )
}

function Layer({ image, onLoadEnd }: { image: EPaperImage; onLoadEnd?: () => void }) {
  const source = { uri: `file://${pathOf(image)}` }
  return <Image source={source} resizeMode="stretch" style={StyleSheet.absoluteFill} onLoadEnd={onLoadEnd} />
}

const pathOf = (image: EPaperImage) => VelmoraFileUtils.getFolivoxBaseDirectory() + image.getBase64()

const styles = StyleSheet.create({ page: { alignSelf: 'center', backgroundColor: colors.white } })
