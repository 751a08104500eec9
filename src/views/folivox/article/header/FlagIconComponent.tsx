/** The flag of a language into which articles are translated; its code where there is no flag. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { ACTIONS } from '../../../../lib/buttons/ACTIONS'
import { TranslationManager } from '../../../../lib/issues/translation/TranslationManager'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { ImageIconChooser, type ImageIconChooserProps } from '../../../shared/icon/ImageIconChooser'

/**
 * `source` is left out because the language alone decides the picture. `style` is widened to take
 * lists, which are flattened before the picture gets them.
 */
type FlagIconProps = Omit<ImageIconChooserProps, 'style' | 'source'> & {
  language?: string
  style?: StyleProp<ViewStyle>
  cssClasses?: readonly string[]
}

export function FlagIconComponent({ language, style, cssClasses = [], ...props }: FlagIconProps) {
  // There are three outcomes: no icon draws nothing, the `noneIcon` of the translate action stands
  // for a missing flag and gives the code, and anything else is drawn as a picture.
  const icon = TranslationManager.getTranslationBadgeIcon(language)
  if (!icon) return null
  // The caller's style comes last and so wins over the round frame. The remaining props reach only
  // the picture, where they may replace `resizeMode` but not the source or style.
  const badge = [styles.badge, style]
  return (
    <Css classes={['folivox-flag-icon', ...cssClasses]}>
      {icon === ACTIONS.translate.noneIcon ? (
        <View style={badge}>
          <FontText style={styles.code}>{language}</FontText>
        </View>
      ) : (
        <ImageIconChooser resizeMode="contain" {...props} source={icon} style={Css.flatten(badge)} />
      )}
    </Css>
  )
}

const styles = StyleSheet.create({
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 15,
    overflow: 'hidden',
  },
  code: { textAlign: 'center' },
})
