/*
 * Two of the icon buttons steer a third through a ref to its instance, not through state. A press
 * on them therefore does not by itself draw this component again, and whether the button is shown
 * is known to the button alone.
 */
import { useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { Circle } from '../buttons/Circle'
import { CloseFolivox } from '../buttons/CloseFolivox'
import { SimpleButton } from '../buttons/SimpleButton'
import { Css } from '../css/Css'
import { VelmoraIconType } from '../icon/VelmoraIcon'

/** The header's icon buttons, one of which the others show and hide, and outlined buttons. */
export function ButtonsShowcase() {
  // Empty until the button is mounted and again after it is gone, hence the optional calls in both
  // handlers. The button has to stay mounted while it is hidden, or show would have nothing to
  // call.
  const share = useRef<SimpleButton>(null)
  const color = Css.getDefaultForegroundColor()
  return (
    <View style={styles.page}>
      <View style={styles.row}>
        <CloseFolivox tintColor={color} onPress={() => share.current?.hide()} />
        <SimpleButton
          ref={share}
          library={VelmoraIconType.MATERIAL_ICONS}
          source="share"
          tintColor={color}
          accessibilityLabel="Share"
          onPress={() => {}}
        />
        <SimpleButton
          library={VelmoraIconType.MATERIAL_ICONS}
          source="visibility"
          tintColor={color}
          accessibilityLabel="Show"
          onPress={() => share.current?.show()}
        />
      </View>
      <Circle.Button onPress={() => {}}>
        <Circle.Text>Sort the articles by the time of their publication, the newest first</Circle.Text>
      </Circle.Button>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { padding: 16, gap: 12 },
  row: { flexDirection: 'row' },
})
