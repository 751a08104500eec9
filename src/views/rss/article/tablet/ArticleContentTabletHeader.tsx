/**
 * The band above an article on tablets. A title that is too long for it may have the place of a byline that is missing. When
 * that isn't enough, as with large letters, the band grows: the title stands nowhere else.
 */
import { Component, type ReactNode } from 'react'
import { type StyleProp, StyleSheet, TouchableOpacity, View, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { NavigationUtils } from '../../../../lib/news/index/NavigationUtils'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import {
  DoubleTextAutoMeasured,
  headingOf,
  type TextDescriptor,
} from '../../layouts/text/DoubleTextAutoMeasured'

type BandProps = {
  /** The band's least height, and the sides of the picture's square. */
  size: number
  total: number
  /** The article's place, from 0. */
  index: number
  image?: string
  date?: string
  category?: string
  kicker?: string
  title?: string
  /**
   * Whether there is one decides what a long title gets first: without a byline its empty area
   * goes, with one the band grows at once.
   */
  byline?: string
  /** Else it is a circle. */
  hasSquaredImage?: boolean
  /**
   * Laid over the band's own style, but under the one for a grown band, which therefore wins over
   * a fixed height given here.
   */
  rootStyle?: StyleProp<ViewStyle>
  renderIcon?: () => ReactNode
  onImagePress?: () => void
  /**
   * Called with the byline's text, and only if that isn't empty.
   */
  onBylinePress?: (byline: string) => void
}

const IMAGE_MARGIN = 5

/**
 * Without a byline a long title goes through two steps: hideBylineArea first, then grows as well.
 * With a byline there is one step, grows, and the byline stays.
 */
type State = { hideBylineArea: boolean; grows: boolean }

/**
 * The title is first drawn by a component that measures it and calls handleTextWrap when it
 * doesn't fit. Each call moves the state one step on, until the band grows and the title is drawn
 * without measuring.
 */
export class ArticleContentTabletHeader extends Component<BandProps, State> {
  override state = { hideBylineArea: false, grows: false }

  /** The title always gets more room. */
  readonly handleTextWrap = (): boolean => {
    // The updater sees the latest state, which the second step depends on. Without a byline the
    // first call gives hideBylineArea true and grows false; the next finds the area hidden already
    // and sets grows. After that the measuring component is no longer rendered and can't call
    // again.
    this.setState(({ hideBylineArea }) => ({
      hideBylineArea: !this.props.byline,
      grows: !!this.props.byline || hideBylineArea,
    }))
    return true
  }

  override render() {
    const { image, size, rootStyle, byline = '', onBylinePress } = this.props
    // Stands last in the style list, so 'auto' replaces the fixed height of rootStyle, while
    // minHeight keeps the band from getting lower than the picture. While the band doesn't grow
    // this is false, which React Native skips in a style list.
    const grown = this.state.grows && { height: 'auto' as const, minHeight: size }
    const color = foregroundColor()
    return (
      <Css classes={['article-top-content']}>
        <View style={[styles.band, rootStyle, grown]}>
          {image ? this.#renderImage(image) : null}
          <Css classes={['article-description-parent']}>
            <View style={styles.texts}>
              {this.#renderDescription()}
              {this.#renderTitle()}
              {!this.state.hideBylineArea && (
                <Css classes={['article-byline']}>
                  <FontText
                    numberOfLines={1}
                    style={[styles.line, { color }]}
                    onPress={byline ? () => onBylinePress?.(byline) : undefined}
                  >
                    {byline}
                  </FontText>
                </Css>
              )}
            </View>
          </Css>
        </View>
      </Css>
    )
  }

  #renderImage(uri: string) {
    const { size, hasSquaredImage, renderIcon, onImagePress } = this.props
    // The margin takes 5 from each side, so the radius has to shrink by the same 5 to stay half of
    // what is left. With a size of 200 the picture is 190 wide and the radius is 95, a full
    // circle.
    const circle = {
      margin: IMAGE_MARGIN,
      borderWidth: 2,
      borderColor: foregroundColor(),
      borderRadius: size / 2 - IMAGE_MARGIN,
    }
    // The icon comes after the touchable and outside it, within the same square, so it isn't part
    // of the button that opens the gallery.
    return (
      <Css classes={['article-header-image-parent']}>
        <View style={{ width: size, height: size }}>
          <TouchableOpacity
            role="button"
            aria-label={strings('action_open_gallery')}
            style={styles.full}
            onPress={onImagePress}
          >
            <Css classes={['article-header-image']}>
              <ImageComponent
                source={uri}
                resizeMode="cover"
                style={[styles.full, !hasSquaredImage && circle]}
              />
            </Css>
          </TouchableOpacity>
          {renderIcon?.()}
        </View>
      </Css>
    )
  }

  #renderDescription() {
    const { date, category, index, total } = this.props
    const look = [styles.line, { color: foregroundColor() }]
    // Date and category show only together. If one is missing the text is empty but still
    // rendered: as the only child of a row with space-between, the counter would move to the
    // start. The counter adds 1 to the index, so index 0 of 3 is given as 1.
    return (
      <Css classes={['article-description']}>
        <View style={styles.description}>
          <Css classes={['article-description-date']}>
            <FontText numberOfLines={1} style={[look, styles.date]}>
              {date && category ? `${date} ${StringUtils.BULLET} ${labelOf(category)}` : ''}
            </FontText>
          </Css>
          <Css classes={['article-description-counter']}>
            <FontText numberOfLines={1} style={look}>
              {strings('counter', { total, current: index + 1 })}
            </FontText>
          </Css>
        </View>
      </Css>
    )
  }

  #renderTitle() {
    const { kicker, title } = this.props
    const color = foregroundColor()
    const titleLook = {
      text: title,
      classes: ['article-title'],
      style: [styles.title, { color }],
      headingLevel: 1,
    }
    // With a kicker the title moves to the bottom place and gets the bold type; alone it takes the
    // top place and no type is set. The heading level stays with the title in both cases, so the
    // kicker is never announced as a heading.
    const texts = kicker
      ? {
          top: { text: kicker, classes: ['article-kicker'], style: [styles.kicker, { color }] },
          bottom: { ...titleLook, props: { type: Type.bold } },
        }
      : { top: titleLook }
    return (
      <Css classes={['article-title-parent']}>
        {this.state.grows ? (
          <View style={[styles.full, styles.titles]}>
            <WholeText {...texts.top} />
            {texts.bottom && <WholeText {...texts.bottom} />}
          </View>
        ) : (
          <DoubleTextAutoMeasured
            {...texts}
            containerStyle={styles.titles}
            handleTextWrap={this.handleTextWrap}
          />
        )}
      </Css>
    )
  }
}

/**
 * Takes the same descriptors as DoubleTextAutoMeasured, so both ways of drawing share classes,
 * styles and heading level. It sets no limit on lines and measures nothing: the text wraps as
 * often as it must and pushes the band's height. Of the descriptor's props only type is passed on.
 */
function WholeText(descriptor: TextDescriptor) {
  const { text, classes, style, props } = descriptor
  return (
    <Css classes={classes}>
      <FontText {...headingOf(descriptor)} type={props?.type} style={style}>
        {text}
      </FontText>
    </Css>
  )
}

/**
 * Outside the dark theme the texts and the picture's border are white, whatever colour the band
 * gets through rootStyle.
 */
function foregroundColor(): string {
  return Css.isDarkTheme() ? Css.getDefaultForegroundColor() : colors.white
}

/** The menu doesn't show all categories: a tilde before the name says so. */
function labelOf(category: string): string {
  // Exactly one character is cut, and only from names that count as hidden; others pass unchanged.
  return NavigationUtils.isHiddenCategory(category) ? category.slice(1) : category
}

const styles = StyleSheet.create({
  full: { flex: 1 },
  band: { flexDirection: 'row' },
  texts: { flex: 1, padding: 8 },
  description: { flexDirection: 'row', justifyContent: 'space-between' },
  date: { flexShrink: 1 },
  line: { fontSize: 16, textAlign: 'left' },
  titles: { justifyContent: 'center', marginEnd: 50, marginVertical: 5 },
  kicker: { fontSize: 22 },
  title: { fontSize: 26 },
})
