/*
 * Draws one glyph for each value of the icon type, then an icon whose style names another library
 * and source than its props do. All of them share the theme's foreground colour and the size 30.
 */
import { StyleSheet, View } from 'react-native'
import { Css } from '../css/Css'
import { ImageIconChooser } from '../icon/ImageIconChooser'
import { VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'

/**
 * The keys have to match the values of VelmoraIconType, because the component looks each name up
 * by its type. The names differ from font to font, so a new type needs an entry that its own font
 * contains.
 */
const NAMES = {
  AntDesign: 'closecircleo',
  Entypo: 'home',
  EvilIcons: 'search',
  Feather: 'bookmark',
  FontAwesome: 'star',
  FontAwesome5: 'newspaper',
  Fontisto: 'home',
  Foundation: 'home',
  Ionicons: 'home',
  MaterialIcons: 'home',
  MaterialCommunityIcons: 'tune',
  Octicons: 'home',
  Zocial: 'rss',
}

/** A glyph of each icon font, and one that a style has replaced. */
export function IconShowcase() {
  const color = Css.getDefaultForegroundColor()
  return (
    <View style={styles.row}>
      {Object.values(VelmoraIconType).map(type => (
        <VelmoraIcon key={type} type={type} name={NAMES[type]} size={30} color={color} />
      ))}
      <ImageIconChooser
        type={VelmoraIconType.FONT_AWESOME}
        name="star"
        style={{ library: VelmoraIconType.MATERIAL_ICONS, src: 'favorite', color, fontSize: 30 }}
      />
    </View>
  )
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, padding: 16 } })
