/*
 * Shows one hint as an ordinary element and two through the overlay, which is called directly and
 * needs no state here. The second overlay hint is fed by events that timers send in place of a
 * real download.
 */
import { Button, View } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { HintKeys } from '../../../lib/core/HintKeys'
import { colors } from '../../../lib/utils/colors'
import { Hint } from '../hint/Hint'
import { HintOverlay } from '../hint/HintOverlay'

const INFORMATION = { type: 'MaterialCommunityIcons', name: 'information' }

function countDown() {
  HintOverlay.show({
    config: { key: 'showcase', hint: 'This closes by itself', showAlways: true, autoHideTime: 5000 },
  })
}

function download() {
  // The overlay is opened before the timers are set, so it is asked for a second before the first
  // event.
  HintOverlay.show({ config: HintKeys.rssDbDownloadProgress(), progress: true })
  // All four timers start at once, with delays of 1000 to 4000 milliseconds, so the events come
  // one second apart. Only the fourth says that the download is over.
  for (const step of [1, 2, 3, 4])
    setTimeout(
      () =>
        EventRegister.emit('ON_RSS_DB_DOWNLOAD', {
          progress: step < 4 ? step / 4 : 100,
          downloading: step < 4,
        }),
      step * 1000,
    )
}

/** A hint in its place on a screen, and hints over everything. */
export function HintShowcase() {
  return (
    <View style={{ gap: 8, padding: 16 }}>
      <Hint
        config={{ ...HintKeys.myHomeScreenConfig({ label: 'Sports' }), showAlways: true }}
        iconProps={INFORMATION}
      />
      <Button color={colors.md_blue_800} title="Hint with a countdown" onPress={countDown} />
      <Button color={colors.md_blue_800} title="Hint with a progress" onPress={download} />
    </View>
  )
}
