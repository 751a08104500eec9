/**
 * The events that the service shows off: three at a time, which move on every five seconds. Their place is there before them:
 * else they would push the list away under the reader's finger.
 */
import { useEffect, useRef, useState } from 'react'
import { Animated, StyleSheet, View } from 'react-native'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { Logger } from '../../../../lib/utils/Logger'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import type { EventRecord } from '../../../../lib/verticals/events/eventRecords'
import { fetchFeaturedEvent } from '../../../../lib/verticals/events/eventRequests'
import { type EventsAccount, getEventColor } from '../../../../lib/verticals/shared/services'
import { TileGridImage } from './TileGridImage'

type EventFeaturedComponentProps = {
  /** Their numbers; only those of the first time count. */
  featuredEvents: readonly string[]
  account: EventsAccount
  onEventPress: (id: string | number) => void
}

const SHOWN = 3
/** As many are fetched at once, and again after as many steps. */
const BATCH = 4
/** Milliseconds. */
const REST = 3500
const MOVE = 1500

/**
 * Draws a window on the events that useRotation holds. The hook says where the window starts and
 * how far the strip has slid; only the places and widths are worked out here.
 */
export function EventFeaturedComponent({
  featuredEvents,
  account,
  onEventPress,
}: EventFeaturedComponentProps) {
  const { items, isMissing, counter, slide } = useRotation(featuredEvents, account)
  if (isMissing) return null
  const isTablet = PlatformUtils.isTablet()
  const tileWidth = DeviceUtils.getSafeArea().width / 2
  // A step is half the safe width, towards the side where reading starts: left, or right in
  // languages that run from right to left.
  const way = PlatformUtils.isRTL() ? tileWidth : -tileWidth
  const shown = Array.from({ length: Math.min(SHOWN, items.length) }, (_, place) => {
    // The window goes round: with 4 events and a counter of 3 it shows numbers 3, 0 and 1. With no
    // events its length is 0, so nothing is ever divided by zero.
    return items[(counter + place) % items.length] as EventRecord
  })
  // Three tiles that share 150% get half of the strip each, which is the length of one step; the
  // third waits outside the edge. While nothing has come, the empty strip still has its full
  // height.
  const width = items.length > 2 ? '150%' : items.length === 2 ? '100%' : '75%'
  const shift = slide.interpolate({ inputRange: [0, 1], outputRange: [0, way] })
  return (
    <View
      style={[
        styles.strip,
        { backgroundColor: getEventColor(), justifyContent: items.length === 1 ? 'center' : 'flex-start' },
      ]}
    >
      <Animated.View
        style={[styles.tiles, { width, height: isTablet ? 200 : 100, transform: [{ translateX: shift }] }]}
      >
        {shown.map(event => (
          <TileGridImage key={event.eventId} event={event} onEventPress={onEventPress} />
        ))}
      </Animated.View>
    </View>
  )
}

/**
 * Three functions in the effect hand on to each other: load fetches a batch, rest waits and slides
 * one step, and goOn counts that step and calls rest again.
 */
function useRotation(ids: readonly string[], account: EventsAccount) {
  const [items, setItems] = useState<readonly EventRecord[]>([])
  const [isMissing, setMissing] = useState(ids.length === 0)
  const [counter, setCounter] = useState(0)
  const [slide] = useState(() => new Animated.Value(0))
  // The ids and the account of the first drawing are kept here, so that a new array from a parent
  // that redraws does not start the loading again.
  const first = useRef({ ids, account })

  useEffect(() => {
    const { ids, account } = first.current
    let isShown = true
    // The effect runs once and would see only the first value of the counter state, so it counts
    // for itself and copies the number there.
    let steps = 0

    const load = async (start: number) => {
      const batch = await loadEvents(ids.slice(start, start + BATCH), account)
      // Later batches go behind the earlier ones, so the places that the counter has already
      // passed stay the same. Nothing is added once the strip is gone.
      if (isShown) setItems(before => [...before, ...batch])
      return batch.length
    }
    const rest = () => {
      // The strip jumps back just as goOn moves the window on. Events 0, 1, 2 slid by one tile
      // look like 1, 2, 3 without a shift, so both must happen together.
      slide.setValue(0)
      // A motion that stopAnimation cuts short reports finished as false, and so no further step
      // follows.
      Animated.timing(slide, {
        toValue: 1,
        delay: REST,
        duration: MOVE,
        useNativeDriver: true,
      }).start(({ finished }) => finished && isShown && goOn())
    }
    const goOn = () => {
      // This is the place just behind the window before the step. With 9 ids, the step from 1 to 2
      // gives 4 and loads numbers 4 to 7; the step from 5 to 6 gives 8 and loads the last.
      const next = steps + SHOWN
      steps++
      setCounter(steps)
      // The motion does not wait for the batch. Until it comes, or if it fails, the events that
      // are there go round.
      if (next % BATCH === 0 && next < ids.length) load(next).catch(report)
      rest()
    }
    // One or two events stand still, as there is no third to slide in. If this first batch fails,
    // the whole strip goes away; a later failure is only logged.
    load(0).then(
      count => count > 2 && isShown && rest(),
      error => {
        setMissing(true)
        report(error)
      },
    )
    return () => {
      isShown = false
      slide.stopAnimation()
    }
  }, [slide])

  return { items, isMissing, counter, slide }
}

const report = (error: unknown) => Logger.debug('Not all events that are shown off are there:', error)

/** One after the other; all or none. */
async function loadEvents(ids: readonly string[], account: EventsAccount): Promise<EventRecord[]> {
  const events: EventRecord[] = []
  for (const id of ids) events.push(await fetchFeaturedEvent(id, account))
  return events
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', overflow: 'hidden' },
  tiles: { flexDirection: 'row' },
})
