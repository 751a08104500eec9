import { Component } from 'react'
import { DialogContext } from '../../../host/modal/dialogs'
import {
  SHORTCUT_TIMEOUT_REPEAT,
  type ShortcutEntry,
  ShortcutManager,
} from '../../../lib/shortcuts/ShortcutManager'

export type ShortcutProps = {
  /** Keys and spoken words reach the component. */
  shortcutEnabled?: boolean
  /** Higher ones are asked first. What lies within another component gets one more than that. */
  shortcutPriority?: number
}

/** A component that acts on keys and spoken words while it is mounted. */
export class Shortcut<Props extends ShortcutProps = ShortcutProps, State = object> extends Component<
  Props,
  State
> {
  static defaultProps: ShortcutProps = { shortcutEnabled: false, shortcutPriority: 0 }
  /** The dialog that it lies in has its keys. */
  static override contextType = DialogContext

  listenerId?: string

  override componentDidMount(): void {
    this.listenerId = ShortcutManager.register(this)
  }

  override componentWillUnmount(): void {
    ShortcutManager.unregister(this.listenerId)
  }

  /** What the component does at the moment: for subclasses. */
  handleShortcut(_combo: string, _comboNoRL: string): readonly ShortcutEntry[] {
    return []
  }

  /** For `callbackRepeat`: a held key acts again after this time, in milliseconds. */
  readonly getCallbackRepeatPromise = (duration?: number): Promise<void> =>
    ShortcutManager.getCallbackRepeatPromise(duration)

  /** For `callbackRepeat`: a held key acts again some time after the change has been drawn. */
  readonly setStatePromise = <Name extends keyof State>(state: Pick<State, Name>): Promise<void> =>
    new Promise(resolve => this.setState(state, () => setTimeout(resolve, SHORTCUT_TIMEOUT_REPEAT)))

  /** For entries that only keep a key from others. The view with the focus still gets it. */
  readonly noop = (): boolean => false
}
