/** The round button that takes away what lies over the app. */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import type { ClassList } from '../../../../lib/style/Look'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraButton } from '../../buttons/VelmoraButton'
import { Css } from '../../css/Css'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../../icon/VelmoraIcon'

type CloseComponentProps = {
  onClose: () => void
  containerStyle?: StyleProp<ViewStyle>
  /** Of the glyph. */
  style?: IconStyle
  cssClasses?: ClassList
}

/** So much around it takes touches too, of which a part can lie beyond the screen's edge. */
const HIT_SLOP = 20

export function CloseComponent({ onClose, containerStyle, style, cssClasses = [] }: CloseComponentProps) {
  return (
    <VelmoraButton
      aria-label={strings('btn_close')}
      hitSlop={HIT_SLOP}
      style={[styles.closeContainer, containerStyle]}
      onPress={onClose}
    >
      <Css classes={cssClasses}>
        <VelmoraIcon type={VelmoraIconType.FONT_AWESOME} name="times" style={[styles.close, style]} />
      </Css>
    </VelmoraButton>
  )
}

const styles = StyleSheet.create({
  closeContainer: {
    position: 'absolute',
    width: 20,
    height: 20,
    margin: 5,
    borderRadius: 10,
    borderWidth: 1.5,
    borderColor: colors.white,
    backgroundColor: colors.black,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0.5px 0.5px 0.5px black',
  },
  close: { fontSize: 14, color: colors.white, textAlign: 'center' },
})
