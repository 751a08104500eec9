/** The thin line along a page's right edge, seen while the reader moves the pages. */
import { type ComponentRef, createRef, PureComponent } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { transition } from '../../../../../host/animation/transition'
import { colors } from '../../../../../lib/utils/colors'
import { Css } from '../../../../shared/css/Css'

type PageBorderViewProps = { style?: StyleProp<ViewStyle> }

/** Milliseconds. */
const FADE = 200

/** All lines are shown at each touch, and hidden after it: neither goes through React. */
export class PageBorderView extends PureComponent<PageBorderViewProps> {
  readonly #line = createRef<ComponentRef<typeof View>>()
  #isShown = true

  show(): void {
    if (this.#isShown) return
    this.#isShown = true
    transition(this.#line.current, { opacity: 1 }, 0)
  }

  hide(): void {
    this.#isShown = false
    transition(this.#line.current, { opacity: 0 }, FADE)
  }

  override render() {
    return (
      <Css classes={['folivox-page-border']}>
        <View ref={this.#line} pointerEvents="none" style={[styles.line, this.props.style]} />
      </Css>
    )
  }
}

const styles = StyleSheet.create({
  line: { position: 'absolute', backgroundColor: colors.grey300, width: 2, top: 0, right: 0 },
})
