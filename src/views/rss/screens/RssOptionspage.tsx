/** The paper's pages for account, login and help, over the news. Who closes them gets the news anew: he may have logged in. */
import type { StyleProp, ViewStyle } from 'react-native'
import { locals } from '../../../lib/config/OptionspageUtils'
import { NavigationUtils } from '../../../lib/news/index/NavigationUtils'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import type { QueryParams, UrlSegments } from '../../../lib/utils/strings/addresses'
import {
  BaseOptionspage,
  type BaseOptionspageProps,
  type OpenRequest,
} from '../../optionspage/BaseOptionspage'
import { type Command, obey } from '../../optionspage/bridge/commands'

type RssOptionspageProps = BaseOptionspageProps & {
  /** After the reader has closed the page. */
  onUserClose?: () => void
  /** Of the screens below. */
  navigation?: Parameters<typeof NavigationUtils.navigateToRssSettings>[0]
}

export class RssOptionspage extends BaseOptionspage<RssOptionspageProps> {
  override _appendOthersParams(getParams: QueryParams = {}): QueryParams {
    return { ...super._appendOthersParams(getParams), hideTabs: 1, isRss: 1 }
  }

  /** Always one of the paper's tabs, and always shown. */
  override openTab({ tab, getParams, closeType, forceFullscreen }: OpenRequest): void {
    super.openTab({ tab, getParams, closeType, forceFullscreen })
  }

  override close(force = false): void {
    this.setState({ uri: '' }, () => {
      if (!force) this.props.onUserClose?.()
    })
  }

  override _goBack(): void {
    this.close()
  }

  override async handleLocals(command: UrlSegments, answer = this.answerAsker()): Promise<void> {
    const outcome = await obey(this.#commands, command.domain, command.getParams)
    if (outcome === 'unknown') await super.handleLocals(command, answer)
  }

  readonly #commands: readonly Command<object>[] = [
    [locals.INITPAGE_SET_NEWSPAPER_AND_READ, () => this.close(true)],
    [locals.OPEN_NATIVE_SETTINGS_SCREEN, () => this.#openSettings()],
  ]

  /** New screens would come without them. */
  #openSettings(): void {
    this.close(true)
    NavigationUtils.navigateToRssSettings(this.props.navigation)
  }

  override _getCustomStyle(): StyleProp<ViewStyle> {
    return [{ top: DeviceUtils.getSafeAreaInsets().top }, this.props.style]
  }
}
