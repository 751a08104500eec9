/** A page of the paper's server that fills the screen, its content kept out of the unsafe edges. */
import { type ComponentProps, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { getActivePSetup } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { WebUtils } from '../../../lib/utils/WebUtils'
import { Css } from '../css/Css'
import { ProgressTypes } from '../progress/WebViewProgress'
import { BaseWebView } from '../webview/BaseWebView'
import { isPortraitNow as usePortrait } from '../webview/watchers'
import { Bars } from './Bars'
import { velmoraSafeAreaInsets } from './SafeArea'

type SafeAreaWebViewProps = Pick<
  ComponentProps<typeof BaseWebView>,
  | 'source'
  | 'innerRef'
  | 'onLocal'
  | 'onMessage'
  | 'onError'
  | 'onHttpError'
  | 'onMissing'
  | 'onNavigationStateChange'
  | 'onTitle'
> & {
  onRef?: (webView: BaseWebView | null) => void
}

/**
 * The caller's properties are spread before the progress bar and the injected script, so they
 * can't replace those.
 */
export function SafeAreaWebView({ onRef, ...page }: SafeAreaWebViewProps) {
  Css.use()
  const showTopBar = useTopBar()
  const { backgroundColor } = Css.getStyleByCssClasses(['system-webview-status-bar'])
  // A style's colour may be missing or something other than a string, but the bars are given a
  // string.
  const statusBarColor = typeof backgroundColor === 'string' ? backgroundColor : colors.transparent600
  // Runs after every render. React runs children's effects first, so when both are drawn together
  // this colour is set after the one from Bars.
  useEffect(() => PlatformUtils.colorBars(statusBarColor))

  return (
    <View style={styles.page}>
      <BaseWebView
        ref={onRef}
        kind="paperPage"
        {...page}
        progressType={ProgressTypes.bar}
        progressStyle={{ top: velmoraSafeAreaInsets()?.top }}
        injectedJavaScript={WebUtils.addSafeAreaToWebView()}
      />
      {showTopBar && <Bars edges={['top']} statusBarColor={statusBarColor} />}
    </View>
  )
}

/** The smallest tablet has no unsafe top while it is upright. */
function useTopBar(): boolean {
  // The initialiser runs only on mount, so a later change of the device's dpi in the setup isn't
  // noticed.
  const [isSmallTablet] = useState(() => PlatformUtils.isiPadMini8dot3(getActivePSetup().deviceDpi))
  const isPortrait = usePortrait()
  // Upright, the small tablet gives false and no strip. Turned sideways it gives true, as other
  // devices do either way.
  return !isSmallTablet || !isPortrait
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.white } })
