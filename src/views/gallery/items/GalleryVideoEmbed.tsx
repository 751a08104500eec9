/** A film whose player comes as markup. */
import { useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import type { GalleryItem } from '../../../lib/store/model/GalleryItem'
import { colors } from '../../../lib/utils/colors'
import { WebUtils } from '../../../lib/utils/WebUtils'
import { BaseWebView } from '../../shared/webview/BaseWebView'

const CENTRE = `try {
  document.documentElement.style.height = document.body.style.height = '100%';
  Object.assign(document.body.style, {
    display: 'flex', flexDirection: 'column', alignItems: 'center', justifyContent: 'center', background: 'black',
  });
} catch (error) { console.error(error); }`

export function GalleryVideoEmbed({ item }: { item: GalleryItem }) {
  const webView = useRef<BaseWebView>(null)
  return (
    <View style={styles.film}>
      <BaseWebView
        ref={webView}
        source={{ html: item.url, baseUrl: WebUtils.WEBVIEW_BASE_URL, folders: [] }}
        scrollEnabled={false}
        onLoadEnd={() => webView.current?.injectJavaScript(CENTRE)}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  film: { flex: 1, marginTop: 40, backgroundColor: colors.transparent200 },
})
