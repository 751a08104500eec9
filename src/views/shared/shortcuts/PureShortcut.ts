import { JSUtils } from '../../../lib/utils/JSUtils'
import { Shortcut, type ShortcutProps } from './Shortcut'

export type { ShortcutProps }

/** The same, drawn again only for other props or another state. */
export class PureShortcut<Props extends ShortcutProps = ShortcutProps, State = object> extends Shortcut<
  Props,
  State
> {
  override shouldComponentUpdate(props: Props, state: State): boolean {
    return !JSUtils.areEqualShallow(props, this.props) || !JSUtils.areEqualShallow(state, this.state)
  }
}
