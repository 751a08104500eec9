/** Fills the screen while the app or an issue loads. */
import { useEffect, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { app, isVmAddon } from '../../../lib/core/AppValues'
import { EventRegister } from '../../../lib/core/EventRegister'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../../shared/css/Css'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import { Wallpaper } from './Wallpaper'
import { getGround } from './wallpapers'

type WallpaperLoadingProps = {
  /** Without it only the wallpaper shows. */
  showLoading?: boolean
  ignoreSafeArea?: boolean
  text?: string
  /** Tells of further attempts, which are then shown too. */
  retryEvent?: 'PAPER_SETUP_API_RETRY' | 'FOLIVOX_DB_DOWNLOAD_RETRY'
}

function Loading({ showLoading = true, ignoreSafeArea, text, retryEvent }: WallpaperLoadingProps) {
  Css.use()
  // The hooks stand above the early return below, because React needs the same ones in the same
  // order at each drawing.
  const progress = useRef<ProgressCircle>(null)
  useEffect(() => {
    // Without an event there is nothing to listen to. When the event changes, React first removes
    // the old listener and then sets the new one.
    if (!retryEvent) return
    const listener = EventRegister.on(retryEvent, ({ retryText }) =>
      progress.current?.updateRetryText(retryText),
    )
    return () => EventRegister.rm(listener)
  }, [retryEvent])

  // Within another app `showLoading` has no effect: there is no wallpaper to be left with, so the
  // circle shows even when it is false.
  if (!showLoading && !isVmAddon()) return getComponent(ignoreSafeArea)
  const backgroundColor = getBackground()
  return (
    <View style={[styles.page, { backgroundColor }]}>
      {!isVmAddon() && getComponent(ignoreSafeArea)}
      <ProgressCircle
        ref={progress}
        showText
        text={text}
        parentStyle={styles.progress}
        spinnerColor={getTextColor(backgroundColor)}
      />
    </View>
  )
}

/**
 * The three helpers hang on the component itself, so that others can take its picture and colours
 * without drawing the whole.
 */
export const WallpaperLoading = Object.assign(Loading, { getComponent, getBackground, getTextColor })

function getComponent(ignoreSafeArea?: boolean) {
  return <Wallpaper ignoreSafeArea={ignoreSafeArea} />
}

/** Within another app there is no wallpaper, but a ground of its own. */
function getBackground(): string {
  return isVmAddon() ? colors.md_grey_800 : getGround()
}

function getTextColor(backgroundColor: string): string | undefined {
  // The app's own colour counts unless it runs within another app. Where there is none, the colour
  // is derived from the ground given here, so the caller must pass the one it draws on.
  const ownColor = isVmAddon() ? undefined : app.loadingColor
  return ownColor ?? ColorUtils.determineTextColor(backgroundColor)
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'flex-end' },
  progress: { flexDirection: 'column', height: 50, bottom: 50 },
})
