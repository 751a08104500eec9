/** An advertisement that is a page, centred in its frame and as large as fits. */

import { useRef, useState } from 'react'
import { StyleSheet } from 'react-native'
import { useNetworkReturn } from '../../../../host/network/useNetworkReturn'
import { CmpUtils } from '../../../../lib/consent/CmpUtils'
import { strings } from '../../../../lib/core/Services'
import type { ArticleAdConfig } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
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

type Box = { width: number; height: number }

export function WebAd({ item, box, backgroundColor, baseUrl }: WebAdProps & { box: Box }) {
  const page = useRef<BaseWebView>(null)
  /** Its code doesn't say what it couldn't fetch. */
  const [isOffline, setOffline] = useState(false)
  useNetworkReturn(isOffline, () => page.current?.reload())
  return (
    <BaseWebView
      ref={page}
      kind="advertisement"
      accessibilityLabel={strings('str_advertisement')}
      source={{ html: pageOf(item, box, backgroundColor), baseUrl, folders: [] }}
      onLoadEnd={() => setOffline(!NetworkUtils.isOnline())}
      scrollEnabled={false}
      startInLoadingState={LoadingStatePosition.none}
      style={styles.page}
      onLinkClicked={url => {
        VelmoraPlatformUtils.openURL(url)
        return true
      }}
    />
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

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.transparent } })
