/** The sheet with the buttons that have no room in a bar. */
import type { TextStyle, ViewStyle } from 'react-native'
import { ACTIONS, actionOf } from '../../../../lib/buttons/ACTIONS'
import type { Footer } from '../../../../lib/buttons/models/Footer'
import type { Icon } from '../../../../lib/buttons/models/Icon'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { MyBottomSheet } from '../../../shared/modal/MyBottomSheet'

/**
 * Turns the icons that are left over from a bar into the options of a bottom sheet. showMoreMenu
 * gives the sheet a function rather than finished content, so titles, styles and icons are worked
 * out when the sheet calls it. Colours from the paper's CSS come before those of the model, and
 * the text colour that results also paints the glyphs. A press goes back to the caller with the
 * icon it belongs to.
 */
type MoreMenu = {
  model: Footer
  entries: readonly Icon[]
  titleOf(item: Icon): string
  onPress(item: Icon): void
}

const MORE_ICON_SIZE = 30
const CLASS = 'folivox-footer-more-menu'

/** What they open must not lie under the sheet. */
const WAITING: readonly string[] = [ACTIONS.openOptionPageAccessibility.key, ACTIONS.openAccessibility.key]

export function showMoreMenu(menu: MoreMenu): void {
  MyBottomSheet.show(() => contentOf(menu))
}

function contentOf({ model, entries, titleOf, onPress }: MoreMenu) {
  // The model's colours are defaults of the destructuring, so they count only where the CSS
  // classes leave the value undefined.
  const { backgroundColor = model.backgroundColor, color = model.textColor } = Css.getStyleObjByCssClasses([
    'folivox-footer',
    CLASS,
  ])
  // A colour of the text class overrides the general one, as it is spread later; the icons take
  // theirs from this result.
  const textStyle = { color, ...Css.getStyleObjByCssClasses([`${CLASS}-text`]) }
  return {
    options: entries.map(item => {
      const title = titleOf(item)
      // An entry can be styled by its title or by its action: for openLink the classes include
      // "folivox-footer-more-menu-text-openLink".
      const names = [StringUtils.getKeyFromText(title), item.action]
      const styleOf = (part: string) =>
        Css.getStyleObjByCssClasses(names.map(name => `${CLASS}-${part}-${name}`))
      return {
        title,
        icon: getMoreIcon(item, title, String(textStyle.color)),
        waitModalHide: WAITING.includes(item.action),
        onPress: () => onPress(item),
        textStyle: styleOf('text') as TextStyle,
        containerStyle: styleOf('item') as ViewStyle,
      }
    }),
    styleContainer: { backgroundColor, ...Css.getStyleObjByCssClasses([`${CLASS}-item`]) } as ViewStyle,
    textStyle: textStyle as TextStyle,
  }
}

function getMoreIcon(item: Icon, label: string, color: string) {
  const icon = item.getIcon()
  // A picture that brings its width is tinted in the text colour below; one without keeps its own
  // colours.
  const isOwnPicture = typeof icon === 'object' && 'width' in icon
  const name = 'folivox-footer-more-icon'
  return (
    <Css classes={['folivox-icon', name, label && `${name}-${label}`, `${name}-${item.action}`]}>
      <ImageIconChooser
        type={item.getLibrary()}
        name={typeof icon === 'string' ? icon : undefined}
        source={icon}
        fallback={item.isCustomIcon() ? { source: actionOf(item.action)?.icon, tintColor: color } : undefined}
        size={MORE_ICON_SIZE}
        iconStyle={{ color }}
        imageStyle={{
          width: MORE_ICON_SIZE,
          height: MORE_ICON_SIZE,
          ...(isOwnPicture && { tintColor: color }),
        }}
        resizeMode="contain"
      />
    </Css>
  )
}
