/** A large arrow at the side of a page, for displays that are too slow for a swipe. */
import type { StyleProp, ViewStyle } from 'react-native'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { Css } from '../css/Css'
import { ImageIconChooser, type ImageIconChooserProps } from '../icon/ImageIconChooser'

export const EINK_ICON_HEIGHT = 50

type EInkButtonProps = {
  button?: {
    /** Names the button in the paper's class table, which can give it another icon. */
    key: string
    icon: ImageIconChooserProps['source']
    callback?: () => void
  }
  style?: StyleProp<ViewStyle>
  'aria-label'?: string
}

export function EInkButton({ button, ...props }: EInkButtonProps) {
  if (!button) return null
  const { key, icon, callback } = button
  return (
    <VelmoraButton {...props} onPress={() => callback?.()}>
      <Css classes={['folivox-icon', 'folivox-navigation-icon', `folivox-navigation-${key}-icon`]}>
        <ImageIconChooser source={icon} style={SIZE} resizeMode="contain" />
      </Css>
    </VelmoraButton>
  )
}

const SIZE = { width: EINK_ICON_HEIGHT, height: EINK_ICON_HEIGHT }
