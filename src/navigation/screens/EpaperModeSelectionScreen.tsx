/** A page on which readers choose how the printed edition opens. It shows the icons of the reader's own toolbar. */
import { CommonActions } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { getEpaperLayoutConfig } from '../../lib/buttons/EpaperLayoutConfig'
import { closeTypes } from '../../lib/config/OptionspageUtils'
import { API } from '../../lib/core/API'
import { FolivoxAJAX } from '../../lib/core/FolivoxAJAX'
import { getActivePSetup, getFolivoxConfig } from '../../lib/core/Services'
import { colors } from '../../lib/utils/colors'
import { StringUtils } from '../../lib/utils/StringUtils'
import { WebUtils } from '../../lib/utils/WebUtils'
import { BaseOptionspage } from '../../views/optionspage/BaseOptionspage'
import { Css } from '../../views/shared/css/Css'
import { getBase64 } from '../../views/shared/icon/ImageIconChooser'
import { NavigationBaseScreen, type ScreenProps } from '../../views/shared/screen/NavigationBaseScreen'
import { VelmoraSafeAreaView } from '../../views/shared/screen/SafeArea'
import type { WebViewMessage } from '../../views/shared/webview/WebViewMessage'

const ICON_SIZE = 50

/**
 * The icons take a round trip. When the page has loaded, _onLoadEnd runs a script in it that looks
 * for its images; a GET_RESOURCES message with their addresses is answered by _onMessage, which
 * runs a second script with the pictures found.
 */
export class EpaperModeSelectionScreen extends NavigationBaseScreen {
  #page: BaseOptionspage | null = null
  /**
   * Set at the first close and not reset, so one instance of the screen goes back once at most.
   */
  #hasLeft = false

  constructor(props: ScreenProps) {
    super(props, {})
  }

  override getTag(): string {
    return 'ePaper Mode Selection'
  }

  /** The page names actions of the toolbar in the addresses of its pictures, such as "action://openRead". */
  readonly _onMessage = async ({ type, content }: WebViewMessage): Promise<void> => {
    // Other messages end here, and so does a list that isn't one: content comes from the page and
    // has no sure shape.
    if (type !== 'GET_RESOURCES' || !Array.isArray(content)) return
    // The keys are the addresses just as the page wrote them, so that the script can find the
    // images again.
    const icons: Record<string, string> = {}
    // One icon after the other, and a single script at the end. The entries are made strings
    // first, since the page may send anything.
    for (const address of content.map(String)) {
      const icon = await iconOf(address)
      // An address without an icon is left out of the map and doesn't hold up the others.
      if (icon) icons[address] = icon
    }
    this.#page?._execJavaScript(WebUtils.replaceResourcesInPage(icons))
  }

  /**
   * A field and not an arrow in render: React would call a new ref function at each drawing, first
   * the old one with null and then the new one with the page.
   */
  readonly _onRef = (page: BaseOptionspage | null): void => {
    this.#page = page
  }

  readonly _onLoadEnd = (): void => {
    this.#page?._execJavaScript(WebUtils.getImagesInsidePage())
  }

  /** The closed page tells so at each drawing. */
  readonly _onClose = (): void => {
    // Without this check a second call would go back once more and close the screen beneath, too.
    if (this.#hasLeft) return
    this.#hasLeft = true
    this.props.navigation?.dispatch(CommonActions.goBack())
  }

  override render(): ReactNode {
    // Later entries win, so action and mode hold whatever the two sets of defaults contain.
    const getParams = {
      ...API.getDefaultParams(),
      ...FolivoxAJAX.getDefaultGETParams(getActivePSetup()),
      action: 'epaperMode',
      mode: getFolivoxConfig().epaperStartMode,
    }
    return (
      <VelmoraSafeAreaView style={styles.screen}>
        <Css classes={['epaper-mode-selection']}>
          <View style={styles.page}>
            <BaseOptionspage
              ref={this._onRef}
              url={FolivoxAJAX.baseUrl(getActivePSetup())}
              getParams={getParams}
              forceFullscreen
              closeType={closeTypes.none}
              onMessage={this._onMessage}
              onTabLoaded={this._onLoadEnd}
              onClose={this._onClose}
            />
          </View>
        </Css>
      </VelmoraSafeAreaView>
    )
  }
}

async function iconOf(address: string): Promise<string | undefined> {
  const button = getEpaperLayoutConfig().getIconByAction(StringUtils.segmentUrl(address).domain)
  if (!button) return undefined
  const [type, icon] = [button.getLibrary(), button.getIcon()]
  // An icon can be a name or a source of another kind. Only a string is passed as name, while
  // source gets it in both cases.
  const name = typeof icon === 'string' ? icon : undefined
  // A picture that can't be made counts as missing. If the error went on, the loop in _onMessage
  // would stop and the page would get no icons at all.
  return getBase64({ type, name, source: icon, size: ICON_SIZE }).catch(() => undefined)
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.black },
  page: { flex: 1, backgroundColor: colors.white },
})
