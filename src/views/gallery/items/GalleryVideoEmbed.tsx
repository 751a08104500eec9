/** A film whose player comes as markup. */
import { useImperativeHandle, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { WebUtils } from '../../../lib/utils/WebUtils'
import { BaseWebView } from '../../shared/webview/BaseWebView'
import type { FilmProps } from '../GalleryPager'

/**
 * Runs inside the film's page. Without the full height the body would be as high as its content,
 * and the player would stay at the top.
 */
const CENTRE = `try {
  document.documentElement.style.height = document.body.style.height = '100%';
  Object.assign(document.body.style, {
    display: 'flex', flexDirection: 'column', alignItems: 'center', justifyContent: 'center', background: 'black',
  });
} catch (error) { console.error(error); }`

export function GalleryVideoEmbed({ item, ref }: FilmProps) {
  const webView = useRef<BaseWebView>(null)
  // Gives the gallery a handle with `pause` alone. The web view is looked up at the moment of the
  // call, so one handle serves for good, and a call without a web view does nothing.
  useImperativeHandle(ref, () => ({ pause: () => webView.current?.pauseMedia() }), [])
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
