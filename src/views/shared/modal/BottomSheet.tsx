/** A list of options that rises from the bottom edge. While it is open, keys and spoken words reach nothing else. */
import { createRef, type ReactNode } from 'react'
import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { KEY_GROUPS } from '../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../lib/shortcuts/ShortcutManager'
import { ScreenHeading } from '../screen/ScreenHeading'
import { PureShortcut, type ShortcutProps } from '../shortcuts/PureShortcut'
import { ShortcutList, type ShortcutRow } from '../shortcuts/ShortcutList'
import { type BottomSheetOption, SheetOption } from './SheetOption'
import { VmModal, type VmModalProps } from './VmModal'

/**
 * Only `options` is required; the shortcut properties have defaults in the class.
 */
export type BottomSheetProps = ShortcutProps & {
  options: readonly BottomSheetOption[]
  /** At the start only. */
  isOpen?: boolean
  /** A line is drawn under the option at this place, counted from 1. */
  itemDivider?: number
  styleContainer?: StyleProp<ViewStyle>
  /** Of every label. */
  textStyle?: StyleProp<TextStyle>
  /** Drawn when there are no options. */
  children?: ReactNode
  /**
   * Can replace the label, `visible` and `onHide`, but not the styles. An `onHide` given here
   * takes the place of `onModalHide`, on which options with `waitModalHide` depend.
   */
  modalProps?: Partial<VmModalProps>
}

/**
 * Whether the sheet is open is known to the modal alone and asked through the ref. A choice
 * travels from `onPress` to `onModalHide` in `#pressed`.
 */
export class BottomSheet extends PureShortcut<BottomSheetProps> {
  static override defaultProps = { shortcutEnabled: true, shortcutPriority: 100 }

  readonly #modal = createRef<VmModal>()
  /**
   * Set from the press until the sheet has gone. Undefined when it closes in another way, so that
   * nothing acts then.
   */
  #pressed?: BottomSheetOption
  #listener?: ListenerId

  /**
   * Forgets a choice that still waits: it must not act when the newly opened sheet closes.
   */
  open(): void {
    this.#pressed = undefined
    this.#modal.current?.expand()
  }

  /**
   * Asks nobody: it closes a sheet that can't be cancelled, too.
   */
  readonly close = (): void => this.#modal.current?.collapse()

  /** Some lists are the only way on. */
  readonly #dismiss = (): void => {
    // Only an explicit `false` holds the sheet; left out, it can be dismissed.
    if (this.props.modalProps?.cancelable !== false) this.close()
  }

  readonly #isOpen = (): boolean => this.#modal.current?.state.expanded ?? false

  /**
   * The choice is noted before the closing starts, so that `onModalHide` is sure to find it. Other
   * options act right away, with the sheet still in view.
   */
  readonly onPress = (option: BottomSheetOption): void => {
    this.#pressed = option
    this.close()
    if (!option.waitModalHide) option.onPress?.()
  }

  readonly onModalHide = (): void => {
    const pressed = this.#pressed
    // Cleared before the action runs, as that may open the sheet again.
    this.#pressed = undefined
    if (pressed?.waitModalHide) pressed.onPress?.()
  }

  /**
   * Closed, it claims no keys. Open, it swallows those it has no use for. On a sheet that can't be
   * cancelled the closing keys are taken as well, without effect.
   */
  override handleShortcut(): ShortcutEntry[] {
    if (!this.#isOpen()) return []
    return [
      { keys: KEY_GROUPS.CLOSE, callback: this.#dismiss, stopPropagation: true },
      { keys: KEY_GROUPS.ANY, callback: this.noop, stopPropagation: true },
    ]
  }

  override componentDidMount(): void {
    super.componentDidMount()
    // A turn of the device goes through `#dismiss`, so it leaves a sheet that can't be cancelled
    // open.
    this.#listener = EventRegister.on('ON_ORIENTATION_CHANGE', this.#dismiss)
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.rm(this.#listener)
  }

  /**
   * The list gets one priority more than the sheet, 101 against 100 by default. Its keys for
   * walking and choosing are thus served before the sheet swallows the rest.
   */
  override render() {
    const { options, styleContainer, children, modalProps, shortcutPriority = 0 } = this.props
    return (
      <VmModal
        ref={this.#modal}
        owner={this}
        aria-label={strings('title_bottom_sheet')}
        visible={this.props.isOpen}
        onHide={this.onModalHide}
        {...modalProps}
        style={{ justifyContent: 'flex-end', margin: 0, padding: 0 }}
        containerStyle={{
          borderBottomLeftRadius: 0,
          borderBottomRightRadius: 0,
          padding: 0,
          marginBottom: 0,
        }}
      >
        <View style={[{ flexShrink: 1 }, styleContainer]} collapsable={false}>
          {/* Screen readers take the first line of a dialog for the place where they are, and go on to the second. */}
          <ScreenHeading name={strings('title_bottom_sheet')} />
          {options.length === 0 ? (
            children
          ) : (
            <ShortcutList
              data={options}
              plainData={options}
              isActive={this.#isOpen}
              shortcutPriority={shortcutPriority + 1}
              onPress={this.onPress}
              renderItem={this.#drawOption}
            />
          )}
        </View>
      </VmModal>
    )
  }

  /**
   * Rows count from 0 and the divider from 1: an `itemDivider` of 2 draws the line under the row
   * with index 1, and 0 draws none.
   */
  readonly #drawOption = (row: ShortcutRow<BottomSheetOption>) => (
    <SheetOption
      option={row.item}
      focusedOption={row.focusedItem}
      onFocusChange={row.onFocusChange}
      hasDivider={this.props.itemDivider === row.index + 1}
      textStyle={this.props.textStyle}
      onPress={this.onPress}
    />
  )
}
