/** A search field on a coloured band. The keyboard's search key submits what was typed, to the letter. */
import { Component, type ReactNode } from 'react'
import { Keyboard, StyleSheet, type TextInputProps, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { Css } from '../css/Css'
import { FontTextInput } from '../css/FontTextInput'
import { VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'

/** Each step of a chain waits for the one before. */
type Step = (keyword: string) => unknown

/**
 * The picked properties go to the text field unchanged, except `style`, which is also searched for
 * colours.
 */
type SearchInputProps = Pick<
  TextInputProps,
  'style' | 'onBlur' | 'editable' | 'autoFocus' | 'keyboardType' | 'autoCapitalize'
> & {
  /** These two at the start only. */
  placeholder?: string
  keyword?: string
  /**
   * Submitting runs these three in this order, each with the keyword as it was when the chain
   * began.
   */
  beforeSearch?: Step
  onSearch?: Step
  afterSearch?: Step
  /**
   * Of the three steps on focus only the middle one gets the keyword.
   */
  beforeFocus?: () => unknown
  onFocus?: Step
  afterFocus?: () => unknown
  /** The field shows the new text once this has ended. */
  onChangeText?: (text: string) => unknown
  /** Shows the button for the advanced search. */
  onAdvancePress?: () => void
  /** Submitting takes the focus from the field. */
  blurOnSubmit?: boolean
  /** Submitting leaves the keyboard open. */
  keyboardShouldPersist?: boolean
  /** Of the band. This colour and the next two are defaults: classes and style go over them. */
  mainColor?: string
  /**
   * Also of the placeholder and of the icon for the advanced search.
   */
  textColor?: string
  textBackgroundColor?: string
  borderRadius?: number
}

/**
 * Owns the typed text: the `keyword` property only seeds the state. The handlers are arrow
 * functions in fields because the text field calls them without the instance.
 */
export class SearchInput extends Component<SearchInputProps, { keyword: string }> {
  override state = { keyword: this.props.keyword ?? '' }
  /**
   * Serves both as the visible hint and as the field's accessible name.
   */
  readonly #placeholder = this.props.placeholder ?? 'Search'

  /**
   * Properties and keyword are read before the first wait, so typing or a new render meanwhile
   * doesn't change a running chain. A step that fails ends it, and the promise rejects.
   */
  readonly _onFocus = async (): Promise<void> => {
    const { beforeFocus, onFocus, afterFocus } = this.props
    const { keyword } = this.state
    await beforeFocus?.()
    await onFocus?.(keyword)
    await afterFocus?.()
  }

  readonly _onSearch = async (): Promise<void> => {
    const { beforeSearch, keyboardShouldPersist, onSearch, afterSearch } = this.props
    const { keyword } = this.state
    await beforeSearch?.(keyword)
    // Between the steps on purpose: `beforeSearch` still finds the keyboard open, `onSearch` finds
    // it gone. If `beforeSearch` fails, the keyboard stays.
    if (!keyboardShouldPersist) Keyboard.dismiss()
    await onSearch?.(keyword)
    await afterSearch?.(keyword)
  }

  /**
   * The caller goes first. When it accepts "Rome" and rejects "Rome, Milan", the state is not set
   * the second time and the field keeps "Rome".
   */
  readonly _onChangeText = async (text: string): Promise<void> => {
    const { onChangeText } = this.props
    // Without a listener nothing is awaited, so the state is set within the event itself. Awaiting
    // nothing would still put it off.
    if (onChangeText) await onChangeText(text)
    this.setState({ keyword: text })
  }

  override render(): ReactNode {
    const { onAdvancePress, style, borderRadius = 0, ...props } = this.props
    const classStyle = Css.getStyleObjByCssClasses(['search-input'])
    // Looks in the class and in `style`, and falls back on the property. With red from the class,
    // blue from `style` and green from `textColor`, the text is red.
    const colorOf = (name: string, ownColor: string) =>
      CssUtils.getAttributeFromStyle(name, [style, classStyle], ownColor)
    // Fills the band too, so the field's border merges with it.
    const borderColor = colorOf('borderColor', props.mainColor ?? colors.black)
    const color = colorOf('color', props.textColor ?? colors.black)
    const backgroundColor = colorOf('backgroundColor', props.textBackgroundColor ?? colors.white)

    // The resolved colours come last in the field's style. Further up, the blue of `style` would
    // cover the red that the class has won, while placeholder and icon stayed red.
    return (
      <Css classes={['search-container']}>
        <View accessibilityRole="search" style={[styles.container, { backgroundColor: borderColor }]}>
          <FontTextInput
            style={[
              styles.input,
              onAdvancePress && styles.besideIcon,
              classStyle as TextInputProps['style'],
              style,
              { borderColor, backgroundColor, borderWidth: 1, borderRadius, color },
            ]}
            value={this.state.keyword}
            placeholder={this.#placeholder}
            placeholderTextColor={color}
            aria-label={this.#placeholder}
            returnKeyType="search"
            autoCorrect={false}
            underlineColorAndroid="transparent"
            submitBehavior={props.blurOnSubmit ? 'blurAndSubmit' : 'submit'}
            editable={props.editable}
            keyboardType={props.keyboardType}
            autoCapitalize={props.autoCapitalize}
            autoFocus={props.autoFocus}
            onBlur={props.onBlur}
            onFocus={this._onFocus}
            onChangeText={this._onChangeText}
            onSubmitEditing={this._onSearch}
          />
          {typeof onAdvancePress === 'function' && (
            <VelmoraButton
              style={styles.iconContainer}
              aria-label={strings('btn_advance_filters')}
              onPress={() => onAdvancePress()}
            >
              <VelmoraIcon
                type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
                name="tune"
                style={[styles.icon, { color }]}
              />
            </VelmoraButton>
          )}
        </View>
      </Css>
    )
  }
}

/**
 * A band 50 high with a padding of 5 leaves exactly the 40 of the field. The button lies over the
 * field, 10 from the band's end, so `besideIcon` keeps 50 free there and long text doesn't run
 * under the icon.
 */
const styles = StyleSheet.create({
  container: { height: 50, flexDirection: 'row', alignItems: 'flex-start', padding: 5 },
  input: { flex: 1, height: 40, paddingHorizontal: 20, fontSize: 13 },
  besideIcon: { paddingEnd: 50 },
  iconContainer: { position: 'absolute', top: 10, end: 10, height: 30, justifyContent: 'center' },
  icon: { fontSize: 30 },
})
