/** The picture that the app starts with, over the whole screen. */
import { useEffect, useState } from 'react'
import { StyleSheet } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { ImageComponent } from '../../shared/image/ImageComponent'
import { getGround, getSourceByOrientation, getStyleByOrientation } from './wallpapers'

export function Wallpaper({ ignoreSafeArea = false }: { ignoreSafeArea?: boolean }) {
  const [orientation, setOrientation] = useState(DeviceUtils.getCurrentFullOrientation())
  useEffect(() => {
    // The fuller orientation wins where the event has one; otherwise the plain one is taken.
    const listener = EventRegister.on('ON_ORIENTATION_CHANGE', ({ orientation, fullOrientation }) =>
      setOrientation(fullOrientation ?? orientation),
    )
    // Without this the shared register would go on calling a component that is gone.
    return () => EventRegister.rm(listener)
  }, [])
  // `style` comes after the spread and so has the last word. Its ground fills the strips that a
  // picture shown whole leaves free.
  return (
    <ImageComponent
      source={getSourceByOrientation(orientation)}
      {...getStyleByOrientation(orientation, ignoreSafeArea)}
      style={[styles.picture, { backgroundColor: getGround() }]}
    />
  )
}

const styles = StyleSheet.create({
  picture: { width: '100%', height: '100%', flexGrow: 0 },
})
