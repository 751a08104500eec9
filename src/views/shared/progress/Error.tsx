/** Lines of errors, laid over what they are about. Others import it by another name than the language's own `Error`. */
import { PureComponent } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'

type ErrorProps = {
  errors?: readonly string[]
  style?: StyleProp<ViewStyle>
  /** Go away for good after a while. */
  autoHide?: boolean
  /** In milliseconds. */
  autoHideTimer?: number
}

class ErrorList extends PureComponent<ErrorProps, { hidden: boolean }> {
  override state = { hidden: false }
  #timer?: ReturnType<typeof setTimeout>

  override componentDidMount(): void {
    const { autoHide, autoHideTimer = 5000 } = this.props
    if (autoHide) this.#timer = setTimeout(() => this.setState({ hidden: true }), autoHideTimer)
  }

  override componentWillUnmount(): void {
    clearTimeout(this.#timer)
  }

  override render() {
    const { errors = [], style } = this.props
    if (this.state.hidden) return null
    return (
      <Css classes={['error-container']}>
        <View role="alert" style={[styles.list, style]}>
          {errors.map((error, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two lines may say the same
            <Css key={index} classes={['error-line']}>
              <View style={styles.line}>
                <Css classes={['error-text']}>
                  <FontText style={styles.text}>{error}</FontText>
                </Css>
              </View>
            </Css>
          ))}
        </View>
      </Css>
    )
  }
}

export { ErrorList as Error }

const styles = StyleSheet.create({
  list: { backgroundColor: colors.md_red_800 },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 40,
    paddingHorizontal: 10,
    paddingVertical: 8,
  },
  text: { color: colors.white, flexShrink: 1 },
})
