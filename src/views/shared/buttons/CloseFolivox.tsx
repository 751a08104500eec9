import { strings } from '../../../lib/core/Services'
import { circleIcons } from '../../../lib/style/icons/circleIcons'
import { SimpleButton, type SimpleButtonProps } from './SimpleButton'

/** Closes a pane: a cross in a circle unless the caller gives another icon. */
export function CloseFolivox({
  source,
  ...props
}: Partial<SimpleButtonProps> & Pick<SimpleButtonProps, 'onPress'>) {
  return (
    <SimpleButton accessibilityLabel={strings('btn_close')} {...props} source={source ?? circleIcons.close} />
  )
}
