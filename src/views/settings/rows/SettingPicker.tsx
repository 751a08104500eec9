/** A setting that is one of a few choices, or some of them. */
import { type ComponentProps, useEffect, useEffectEvent, useState } from 'react'
import { StyleSheet } from 'react-native'
import { Logger } from '../../../lib/utils/Logger'
import { DropDownList, type Selection } from '../dropdown/DropDownList'
import type { DropDownChoice } from '../dropdown/DropDownOption'
import { getSupportColor, Setting } from './Setting'

/**
 * Callers can hand on whatever the list takes, except for the three props that this component
 * fills itself. `onClose` is deliberately still among them: `SettingPickerMulti` relies on passing
 * its own.
 */
type SettingPickerProps<Value> = Omit<
  ComponentProps<typeof DropDownList<DropDownChoice<Value>>>,
  'children' | 'options' | 'selected'
> & {
  label: string
  value?: Value
  /** Read once. The row is missing while there are none. */
  values:
    | readonly DropDownChoice<Value>[]
    | (() => readonly DropDownChoice<Value>[] | Promise<readonly DropDownChoice<Value>[]>)
  button?: string
  getSelectedText?: (selection: Selection<DropDownChoice<Value>>) => string
  /** The positions of the choices that are marked at first. */
  loadSelected?: (options: readonly DropDownChoice<Value>[]) => number | number[]
  /** Each choice, be it the old one again. It can be `REFUSED`. */
  onChange?: (value: Value) => unknown
}

/**
 * Without `loadSelected`, the choice whose value is strictly equal to `value` is marked. "100"
 * doesn't match 100, and if nothing matches the position is -1.
 */
export function SettingPicker<Value>({
  label,
  value,
  values,
  button = '',
  getSelectedText = labelOf,
  loadSelected = options => options.findIndex(option => option.value === value),
  onChange,
  ...listProps
}: SettingPickerProps<Value>) {
  // Starts empty even if `values` is a plain array, as the effect fills it after the first render.
  // So the row is briefly absent each time it is mounted.
  const [options, setOptions] = useState<readonly DropDownChoice<Value>[]>([])
  const load = useEffectEvent(async () => {
    try {
      setOptions(typeof values === 'function' ? await values() : values)
    } catch (error) {
      // The options stay empty after a failure, so the row stays away and isn't asked for again
      // until it is mounted anew.
      Logger.warn(`There are no choices for "${label}":`, error)
    }
  })
  useEffect(() => void load(), [])

  if (options.length === 0) return null
  return (
    <DropDownList<DropDownChoice<Value>>
      autoOpen={false}
      activeColor={getSupportColor()}
      options={options}
      selected={loadSelected(options)}
      onClose={selection => {
        // The result of `onChange` is handed back to the list, be it a promise or `REFUSED`. As
        // `listProps` is spread after this handler, an `onClose` from the caller replaces it, and
        // `onChange` isn't called then.
        return selection && !isList(selection) ? onChange?.(selection.value as Value) : undefined
      }}
      {...listProps}
    >
      {({ selected, expand }) => {
        // Only a single choice can lend the row its image; with several there is just the text.
        const image = selected && !isList(selected) ? selected.image : undefined
        return (
          <Setting
            label={label}
            value={selected ? getSelectedText(selected) : ''}
            buttonText={button}
            onPress={expand}
            imageProps={image ? { source: image, style: PickerStyles.image } : undefined}
          />
        )
      }}
    </DropDownList>
  )
}

type SettingPickerMultiProps<Value> = Omit<
  SettingPickerProps<Value>,
  'value' | 'onChange' | 'loadSelected' | 'getSelectedText'
> & {
  selected?: readonly { value: Value; label: string }[]
  /** In the order of the choices. */
  onChange?: (choices: DropDownChoice<Value>[]) => void
}

/**
 * Turns the single picker into one for several choices: marks become a list of positions, the row
 * shows the labels joined by commas, and `onClose` reports the whole selection. No selection is
 * reported as an empty list.
 */
export function SettingPickerMulti<Value>({
  selected = [],
  onChange,
  ...props
}: SettingPickerMultiProps<Value>) {
  // Compares values alone, so a stored choice whose label has changed since is still marked.
  // Choices A, B, C with A and C stored give the positions 0 and 2.
  const isMarked = (option: DropDownChoice<Value>) => selected.some(({ value }) => value === option.value)
  return (
    <SettingPicker
      {...props}
      multiChoice
      loadSelected={options => options.flatMap((option, position) => (isMarked(option) ? [position] : []))}
      getSelectedText={selection =>
        isList(selection) ? selection.map(option => option.label).join(',') : ''
      }
      onClose={selection => onChange?.(isList(selection) ? selection : [])}
    />
  )
}

function labelOf<Value>(selection: Selection<DropDownChoice<Value>>): string {
  return selection && !isList(selection) ? selection.label : ''
}

function isList<Option>(selection: Selection<Option>): selection is Option[] {
  return Array.isArray(selection)
}

const PickerStyles = StyleSheet.create({ image: { width: 40, height: 40, marginEnd: 10 } })
