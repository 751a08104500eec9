/*
 * Shows the toolbar button that leads back, its arrow mirrored for languages written from right to
 * left; what a press does is left to `onPress`.
 */
import { strings } from '../../lib/core/Services'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { VelmoraIconType } from '../shared/icon/VelmoraIcon'
import { ToolbarButton } from './ToolbarButton'

export function BackButton({ onPress }: { onPress: () => void }) {
  return (
    <ToolbarButton
      label={strings('btn_back')}
      type={VelmoraIconType.MATERIAL_ICONS}
      name={PlatformUtils.isRTL() ? 'arrow-forward' : 'arrow-back'}
      onPress={onPress}
    />
  )
}
