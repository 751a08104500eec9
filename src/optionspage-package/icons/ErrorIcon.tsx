/*
 * Picks icon, colour and class name by the type of the error from one table, so a new type needs
 * just a new entry there. The paper's styles can replace the icon through `VmImageIcon`.
 */
import { ErrorType } from '../../lib/newsstand/ErrorRecord'
import { colors } from '../../lib/utils/colors'
import { Css } from '../../views/shared/css/Css'
import { IcError, IcInfo, IcWarning } from './icons'
import { VmImageIcon } from './VmImageIcon'

const LOOKS = {
  [ErrorType.INFO]: { name: 'info', icon: <IcInfo fill={colors.md_blue_700} /> },
  [ErrorType.WARNING]: { name: 'warning', icon: <IcWarning fill={colors.md_yellow_700} /> },
  [ErrorType.ERROR]: { name: 'error', icon: <IcError fill={colors.md_red_700} /> },
} as const

/** Says how serious a message is. */
export function ErrorIcon({ type }: { type: ErrorType }) {
  const look = LOOKS[type]
  // A type without an entry shows no icon, and the message stands alone.
  if (!look) return null
  return (
    <Css classes={['opt-error-icon', `opt-error-icon-type-${look.name}`]}>
      <VmImageIcon DefaultComponent={look.icon} />
    </Css>
  )
}
