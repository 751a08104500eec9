/** An advertisement that is a page, centred in its frame and as large as fits. */

import { useRef, useState } from 'react'
import { StyleSheet } from 'react-native'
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
  /** Its place stays empty until then. */
  const [isThere, setThere] = useState<boolean>()
  useNetworkReturn(isThere === false, () => page.current?.reload())
  return (
    <BaseWebView
      ref={page}
      kind="advertisement"
      accessibilityLabel={strings('str_advertisement')}
      source={{ html: pageOf(item, box, backgroundColor), baseUrl, folders: [] }}
      onLoadEnd={async () => setThere(await hasNetwork())}
      scrollEnabled={false}
      startInLoadingState={LoadingStatePosition.none}
      style={[styles.page, !isThere && styles.unseen]}
      onLinkClicked={url => {
        VelmoraPlatformUtils.openURL(url)
        return true
      }}
    />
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

function pageOf(
  { id, width, height }: ArticleAdConfig,
  box: Box,
  background: string = colors.transparent,
): string {
  const page = WebUtils.replacePlaceHolder(WebUtils.setupHtmlForWebView(id), width, height)
  const zoom = WebUtils.getZoom(width, height, box.width, box.height)
  const placed = WebUtils.addViewportScaleStyles(
    page,
    (box.width - width) / 2,
    (box.height - height) / 2,
    zoom,
    background,
  )
  return CmpUtils.addCMPScript(placed)
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.transparent },
  unseen: { visibility: 'hidden' } as object,
})
