/** Which one of how many. */
import { Component } from 'react'
import { StyleSheet } from 'react-native'
import { strings } from '../../lib/core/Services'
import { colors } from '../../lib/utils/colors'
import { FontText } from '../shared/css/FontText'
import { GALLERY_ITEM_HEIGHT } from './layout'

type CounterProps = {
  total: number
  /** From 0. */
  startIndex: number
}

/**
 * Keeps the index in its own state, so that a turned page redraws this one text: its owner calls
 * `setIndex` through a ref.
 */
export class GalleryCounter extends Component<CounterProps, { index: number }> {
  /**
   * `startIndex` counts for the first drawing only; a later change of the prop has no effect.
   */
  override state = { index: this.props.startIndex }

  setIndex(index: number): void {
    this.setState({ index })
  }

  override render() {
    // Counts from 1 for the reader: index 0 of 5 is given as current 1, total 5.
    return (
      <FontText numberOfLines={1} style={styles.counter}>
        {strings('counter', { total: this.props.total, current: this.state.index + 1 })}
      </FontText>
    )
  }
}

const styles = StyleSheet.create({
  counter: {
    height: GALLERY_ITEM_HEIGHT,
    lineHeight: GALLERY_ITEM_HEIGHT,
    paddingHorizontal: 10,
    fontSize: 20,
    textAlign: 'center',
    color: colors.white,
  },
})
