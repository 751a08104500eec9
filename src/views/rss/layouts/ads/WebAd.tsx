/** An advertisement that is a page, centred in its frame and as large as fits. */

import { useRef, useState } from 'react'
import { StyleSheet } from 'react-native'
import { OnceSeen } from '../../../../host/animation/OnceSeen'
import { http } from '../../../../host/http/Http'
import { useNetworkReturn } from '../../../../host/network/useNetworkReturn'
import { CmpUtils } from '../../../../lib/consent/CmpUtils'
import { getAppServer } from '../../../../lib/core/AppValues'
import { strings } from '../../../../lib/core/Services'
import type { ArticleAdConfig } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { LoadingStatePosition } from '../../../shared/progress/WebViewProgress'
import { BaseWebView } from '../../../shared/webview/BaseWebView'

export type WebAdProps = {
  item: ArticleAdConfig
  backgroundColor?: string
  /** Where the page seems to come from. */
  baseUrl: string
}

/** Milliseconds for an answer. A server that takes longer is busy, and costs the paper no advertisement. */
const PATIENCE = 3000

type Box = { width: number; height: number }

export function WebAd({ item, box, backgroundColor, baseUrl }: WebAdProps & { box: Box }) {
  const page = useRef<BaseWebView>(null)
  // In another size or another theme the page stays as it is: each load of it counts as a view.
  const [{ html, size }] = useState(() => ({ html: pageOf(item, box, backgroundColor), size: box }))
  /** Its place stays empty until then. */
  const [isThere, setThere] = useState<boolean>()
  useNetworkReturn(isThere === false, () => page.current?.reload())
  const scale = zoomIn(box, item) / zoomIn(size, item)
  return (
    <OnceSeen style={[styles.place, isThere && { backgroundColor }]}>
      <BaseWebView
        ref={page}
        kind="advertisement"
        accessibilityLabel={strings('str_advertisement')}
        source={{ html, baseUrl, folders: [] }}
        onArrived={async () => setThere(await hasNetwork())}
        scrollEnabled={false}
        startInLoadingState={LoadingStatePosition.none}
        parentStyle={{ width: size.width, height: size.height, transform: [{ scale }] }}
        style={[styles.page, !isThere && styles.unseen]}
        onLinkClicked={url => {
          VelmoraPlatformUtils.openURL(url)
          return true
        }}
      />
    </OnceSeen>
  )
}

/**
 * Its code doesn't say what it couldn't fetch, and its frames then show the browser's own page about the error. Browsers
 * often take a dead line for a good one: only the paper's server knows.
 */
function hasNetwork(): Promise<boolean> {
  const question = { method: 'HEAD', url: getAppServer(), timeout: PATIENCE } as const
  return http.request(question).then(
    () => true,
    error => error.code !== 'network',
  )
}

const zoomIn = (box: Box, { width, height }: ArticleAdConfig): number =>
  WebUtils.getZoom(width, height, box.width, box.height)

function pageOf(item: ArticleAdConfig, box: Box, background: string = colors.transparent): string {
  const { id, width, height } = item
  const page = WebUtils.replacePlaceHolder(WebUtils.setupHtmlForWebView(id), width, height)
  const placed = WebUtils.addViewportScaleStyles(
    page,
    (box.width - width) / 2,
    (box.height - height) / 2,
    zoomIn(box, item),
    background,
  )
  return CmpUtils.addCMPScript(placed)
}

const styles = StyleSheet.create({
  // The page can be larger: its middle alone has something to show, and nothing may scroll that away.
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'clip' } as object,
  page: { flex: 1, backgroundColor: colors.transparent },
  unseen: { visibility: 'hidden' } as object,
})
