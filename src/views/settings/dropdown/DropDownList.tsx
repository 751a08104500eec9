/** Choices in a dialog over the screen. What opens it, and shows what is chosen, is up to whoever uses it. */
import { type ReactNode, useRef, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import type { FontTextStyle } from '../../shared/css/FontText'
import { VmModal } from '../../shared/modal/VmModal'
import { VelmoraFlatList } from '../../shared/scroll/VelmoraFlatList'
import { type DropDownChoice, DropDownOption } from './DropDownOption'

export const REFUSED = Symbol('refused')

/** A list where several can be chosen, in the order of the choices. */
export type Selection<Option> = Option | Option[] | undefined

type Trigger<Option> = {
  selected: Selection<Option>
  expanded: boolean
  expand: () => void
  collapse: () => void
}

type DropDownListProps<Option> = {
  options?: readonly Option[]
  /** Positions to begin with. */
  selected?: number | number[]
  multiChoice?: boolean
  /** A press anywhere on the trigger opens the list. */
  autoOpen?: boolean
  /** Of what is chosen. */
  activeColor?: string
  /** Its background is that of the dialog. */
  style?: StyleProp<ViewStyle>
  textStyle?: FontTextStyle
  /**
   * Once the dialog has gone in which the reader has chosen. One that is only closed, or cancelled, is no choice. With `REFUSED`
   * the choice before it holds again.
   */
  onClose?: (selection: Selection<Option>) => unknown
  children?: ReactNode | ((trigger: Trigger<Option>) => ReactNode)
}

export function DropDownList<Option extends DropDownChoice>({
  options = [],
  selected = -1,
  multiChoice = false,
  autoOpen = true,
  activeColor,
  style,
  textStyle,
  onClose,
  children,
}: DropDownListProps<Option>) {
  Css.use()
  const dialog = useRef<VmModal>(null)
  const [expanded, setExpanded] = useState(false)
  const [positions, setPositions] = useState(() => initSelected(selected))
  /** What held when the dialog opened, as soon as the reader has chosen something else in it. */
  const before = useRef<number[]>(undefined)
  if (options.length === 0) return null

  const expand = () => dialog.current?.expand()
  const collapse = () => dialog.current?.collapse()
  const pick = (position: number) => {
    before.current ??= positions
    if (multiChoice) setPositions(toggled(positions, position))
    else {
      setPositions([position])
      collapse()
    }
  }
  const chosen = options.filter((_, position) => positions.includes(position))
  const selection = multiChoice ? chosen : chosen[0]
  const color = String(
    Css.arrayToObject(textStyle as StyleProp<ViewStyle>).color ?? Css.getDefaultForegroundColor(),
  )
  const background = Css.arrayToObject(style).backgroundColor ?? Css.getDefaultBackgroundColor()
  const Area = autoOpen ? VelmoraButton : View
  return (
    <Css classes={['drop-down-container']}>
      <Area onPress={autoOpen ? expand : undefined} style={{ alignItems: 'center' }}>
        {typeof children === 'function'
          ? children({ selected: selection, expanded, expand, collapse })
          : children}
        <Css classes={['drop-down-options-container']}>
          <VmModal
            ref={dialog}
            hasFooter={multiChoice}
            backgroundColor={String(background)}
            foregroundColor={activeColor}
            onStateChange={setExpanded}
            onCancel={() => {
              if (before.current) setPositions(before.current)
              before.current = undefined
            }}
            onHide={async () => {
              const former = before.current
              before.current = undefined
              if (former && (await onClose?.(selection)) === REFUSED) setPositions(former)
            }}
          >
            <Css classes={['drop-down-options']}>
              <VelmoraFlatList
                data={options}
                style={{ padding: 10 }}
                keyExtractor={(_, position) => `drop_down_item_${position}`}
                renderItem={({ item, index }) => (
                  <DropDownOption
                    option={item}
                    multiChoice={multiChoice}
                    selected={positions.includes(index)}
                    color={positions.includes(index) ? activeColor : color}
                    onPress={() => pick(index)}
                    textStyle={[textStyle, { color }]}
                  />
                )}
              />
            </Css>
          </VmModal>
        </Css>
      </Area>
    </Css>
  )
}

function initSelected(selected: number | number[]): number[] {
  if (Array.isArray(selected)) return selected
  return selected > -1 ? [selected] : []
}

function toggled(positions: number[], position: number): number[] {
  return positions.includes(position)
    ? positions.filter(chosen => chosen !== position)
    : [...positions, position]
}
