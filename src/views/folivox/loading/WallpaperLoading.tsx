/** Fills the screen while the app or an issue loads. */
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { app, isVmAddon } from '../../../lib/core/AppValues'
import { EventRegister } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { colors } from '../../../lib/utils/colors'
import { FontText } from '../../shared/css/FontText'
import { VelmoraSpinner } from '../../shared/progress/VelmoraSpinner'

type WallpaperLoadingProps = {
  text?: string
  /** Tells of further attempts, which are then shown too. */
  retryEvent?: 'PAPER_SETUP_API_RETRY' | 'FOLIVOX_DB_DOWNLOAD_RETRY'
}

function Loading({ text = strings('loading'), retryEvent }: WallpaperLoadingProps) {
  const [retryText, setRetryText] = useState('')
  useEffect(() => {
    if (!retryEvent) return
    const listener = EventRegister.on(retryEvent, ({ retryText }) => setRetryText(retryText))
    return () => EventRegister.rm(listener)
  }, [retryEvent])

  const backgroundColor = getBackground()
  const color = getTextColor(backgroundColor)
  return (
    <View style={[styles.page, { backgroundColor }]}>
      <VelmoraSpinner size="large" color={color} aria-label={text} />
      {[text, retryText].filter(Boolean).map(line => (
        <FontText key={line} style={[styles.text, { color }]}>
          {line}
        </FontText>
      ))}
    </View>
  )
}

export const WallpaperLoading = Object.assign(Loading, { getBackground, getTextColor })

function getBackground(): string {
  return isVmAddon() ? colors.md_grey_800 : app.splashBgColor || colors.white
}

function getTextColor(backgroundColor: string): string | undefined {
  return (!isVmAddon() && app.loadingColor) || ColorUtils.determineTextColor(backgroundColor)
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', paddingBottom: 80 },
  text: { marginTop: 10 },
})
