/** The app's one bottom sheet, for menus and choices of every screen. The app's root mounts it. */
import { Component, createRef } from 'react'
import type { ViewStyle } from 'react-native'
import { getRssIndex } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { BottomSheet, type BottomSheetProps } from './BottomSheet'

type Content = Partial<Pick<BottomSheetProps, 'options' | 'textStyle' | 'modalProps'>> & {
  styleContainer?: ViewStyle
}

/** Asked at each drawing, it takes the colours of another theme. */
type ContentSource = Content | (() => Content)

export class MyBottomSheet extends Component<object, { content: ContentSource }> {
  static bottomSheetInstance?: MyBottomSheet

  static show(content: ContentSource): void {
    MyBottomSheet.bottomSheetInstance?.showSheet(content)
  }

  static hide(): void {
    MyBottomSheet.bottomSheetInstance?.hideSheet()
  }

  override state: { content: ContentSource } = { content: {} }
  readonly #sheet = createRef<BottomSheet>()

  showSheet(content: ContentSource): void {
    this.setState({ content }, () => this.#sheet.current?.open())
  }

  hideSheet(): void {
    this.#sheet.current?.close()
  }

  override componentDidMount(): void {
    MyBottomSheet.bottomSheetInstance = this
  }

  override componentWillUnmount(): void {
    if (MyBottomSheet.bottomSheetInstance === this) MyBottomSheet.bottomSheetInstance = undefined
  }

  override render() {
    const { content } = this.state
    const {
      options = [],
      textStyle,
      modalProps,
      styleContainer,
    } = typeof content === 'function' ? content() : content
    const { borderRadius = 0 } = getRssIndex()
    return (
      <BottomSheet
        ref={this.#sheet}
        options={options}
        textStyle={textStyle}
        modalProps={modalProps}
        styleContainer={{
          backgroundColor: colors.white,
          borderTopStartRadius: borderRadius,
          borderTopEndRadius: borderRadius,
          paddingBottom: DeviceUtils.insets.bottom,
          overflow: 'hidden',
          ...styleContainer,
        }}
      />
    )
  }
}
