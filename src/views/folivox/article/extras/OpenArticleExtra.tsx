/** The round marker in an article's title. It shows whether its article is the chosen one; taps on it go to the page. */
import { Component } from 'react'
import { Animated, type ViewStyle } from 'react-native'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { type ExtraLink, PageExtraType } from '../../../../lib/store/model/ExtraLink'
import type { Page } from '../../../../lib/store/model/Page'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { CssUtils } from '../../../../lib/utils/CssUtils'
import { Css } from '../../../shared/css/Css'
import { isExtraForArticle } from './extrasOfArticles'

type OpenArticleExtraProps = {
  page: Page
  link: ExtraLink
  opacity: Animated.Value
  backgroundColor: string
  selectedBackgroundColor: string
  style: ClassStyle
  imageStyle: ClassStyle
  getCurrentArticle?: () => EPaperArticle | undefined
}

const BORDER_DARKNESS = -50

export class OpenArticleExtra extends Component<OpenArticleExtraProps, { isSelected: boolean }> {
  /**
   * Asked once, when the marker is built, so that it is right from its first drawing; afterwards
   * only the event changes it. `#isOf` can be called here because private methods and the props
   * are in place before fields get their values.
   */
  override state = { isSelected: this.#isOf(this.props.getCurrentArticle?.()) }
  #listener?: ListenerId

  #isOf(article: EPaperArticle | undefined): boolean {
    const { page, link } = this.props
    return !!article && isExtraForArticle(page, article, link, PageExtraType.OPEN_ARTICLE)
  }

  override componentDidMount(): void {
    // Every mounted marker hears every choice and compares it with its own article. So the marker
    // chosen before clears itself, and an event without an article clears them all.
    this.#listener = EventRegister.on('FOLIVOX_ARTICLE_HIGHLIGHT', ({ article }) =>
      this.setState({ isSelected: this.#isOf(article) }),
    )
  }

  override componentWillUnmount(): void {
    EventRegister.rm(this.#listener)
  }

  override render() {
    const { link, opacity, style, imageStyle } = this.props
    const { isSelected } = this.state
    // One class for all kinds of extras, and one for the kind of this link.
    const selectedStyle = Css.getStyleObjByCssClasses([
      'folivox-page-extra-icon-selected',
      `folivox-page-extra-icon-${link.getType()}-selected`,
    ])
    const backgroundColor = isSelected
      ? CssUtils.getAttributeFromStyle('backgroundColor', selectedStyle, this.props.selectedBackgroundColor)
      : CssUtils.getAttributeFromStyle('backgroundColor', style, this.props.backgroundColor)
    // Derived from the colour just chosen, so the border changes along with the selection.
    const borderColor = ColorUtils.applyDarknessToColor(String(backgroundColor), BORDER_DARKNESS)
    // Later styles win over earlier ones. Opacity and border come first, so the paper's classes
    // can change them; the background comes last, so that it is the same colour the border was
    // derived from.
    return (
      <Animated.View
        style={[
          { opacity, borderRadius: 25, borderWidth: 1, borderColor },
          imageStyle as ViewStyle,
          style as ViewStyle,
          isSelected && (selectedStyle as ViewStyle),
          { backgroundColor },
        ]}
      />
    )
  }
}
