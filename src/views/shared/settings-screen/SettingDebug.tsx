/** The hidden panel with which those who help readers look into the app. It has no content yet. */
import { Component } from 'react'

type SettingDebugProps = {
  label?: string
  value?: string
  /** On the row, in quick succession. */
  numberOfTapToDebug: number
  onSublayoutChange?: () => void
  /** There is no row: whoever holds the panel opens it. */
  hidden?: boolean
}

export class SettingDebug extends Component<SettingDebugProps> {
  readonly _expand = (): void => {}
  readonly _collapse = (): void => {}

  override render() {
    return null
  }
}
