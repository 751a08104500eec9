/** Lists how long each step of the start took, over all screens, for those who look for slow ones. */
import { groupBy } from 'es-toolkit'
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { app } from '../../lib/core/AppValues'
import { type DebugOperation, debugStore } from '../../lib/core/debugOperations'
import { colors } from '../../lib/utils/colors'
import { FooterAccordion } from '../../views/rss/footer/FooterAccordion'
import { FontText } from '../../views/shared/css/FontText'
import { currentDebugContext } from '../../views/shared/debug/DebugContext'
import { velmoraSafeAreaFrame, velmoraSafeAreaInsets } from '../../views/shared/screen/SafeArea'
import { VelmoraScrollView } from '../../views/shared/scroll/VelmoraScrollView'

type DebugOverlayProps = {
  collapsed?: boolean
  /** Of the time before anybody could listen. */
  defaultOperations?: readonly DebugOperation[]
}

const STARTUP = 'startup'

/** For steps of less than 0.1 s, 0.2 s and so on. */
const RAMP = [
  'white',
  'rgb(255, 255, 224)',
  'rgb(255, 239, 179)',
  'rgb(255, 223, 133)',
  'rgb(255, 207, 87)',
  'rgb(255, 191, 41)',
  'rgb(255, 175, 0)',
  'rgb(255, 159, 0)',
  'rgb(255, 143, 0)',
  'rgb(255, 127, 0)',
  'red',
]
const RAMP_STEP = 100

/** Of the screen's height. */
const MAX_HEIGHT = 0.75

/**
 * The hooks run before the early return, so React meets them in the same order whether or not the
 * overlay shows. Nothing is drawn while debugging is off or no step is known.
 */
export function DebugOverlay({ collapsed = false, defaultOperations = [] }: DebugOverlayProps) {
  const operations = useOperations(defaultOperations)
  const [isCollapsed, setCollapsed] = useState(collapsed)
  const [insets, frame] = [velmoraSafeAreaInsets(), velmoraSafeAreaFrame()]
  if (!currentDebugContext().enabled || operations.length === 0) return null

  const groups = Object.entries(groupBy(operations, operation => operation.getType()))
  return (
    <View style={[styles.overlay, { bottom: insets?.bottom ?? 0, right: insets?.right ?? 0 }]}>
      {!isCollapsed && (
        <VelmoraScrollView bounces={false} style={{ maxHeight: (frame?.height ?? 0) * MAX_HEIGHT }}>
          {groups.map(([type, ofType]) => (
            <DebugOperationsGroup key={type} type={type} operations={ofType} />
          ))}
        </VelmoraScrollView>
      )}
      <FooterAccordion
        label="Operations"
        backgroundColor={colors.transparent200}
        color={colors.white}
        collapsed={isCollapsed}
        onToggle={setCollapsed}
      />
    </View>
  )
}

/** Begins anew when the context has been reset. */
function useOperations(initial: readonly DebugOperation[]): readonly DebugOperation[] {
  // The known steps pile up here because the store is only asked for its last one; a step replaced
  // in the store before it was taken would be missing from the list.
  const [operations, setOperations] = useState(initial)
  useEffect(() => {
    let last: DebugOperation | undefined
    const take = () => {
      const { lastOperation } = debugStore.get()
      // A change of the store that leaves the last step as it was must not list that step twice.
      if (lastOperation === last) return
      last = lastOperation
      // The updater form builds on the newest list, so two steps that come before the next render
      // are both kept. No last step means a reset, and the list falls back to the initial one.
      setOperations(known => (lastOperation ? [...known, lastOperation] : initial))
    }
    // Takes a step that is already in the store, since the subscription tells only of later
    // changes.
    take()
    return debugStore.subscribe(take)
  }, [initial])
  return operations
}

type GroupProps = { type: string; operations: readonly DebugOperation[] }

function DebugOperationsGroup({ type, operations }: GroupProps) {
  const [first] = operations
  if (!first) return null
  // Steps of the start count from the app's own start, those of other types from the first of
  // their group. With a start at 1000 and steps at 900, 1200 and 1450, the first is dropped, and
  // the others show totals of 0.200 and 0.450.
  const start = type === STARTUP ? (app.startupTime ?? 0) : first.getTimestamp()
  // Those of an earlier start come before it.
  const shown = operations.filter(operation => operation.getTimestamp() >= start)
  return (
    <View>
      <FontText type="bold" style={styles.title}>
        {type.toUpperCase()}
      </FontText>
      {shown.map((operation, index) => {
        // The first line has no predecessor and is measured from the start of the group. In the
        // example above the steps alone take 0.200 and 0.250.
        const before = shown[index - 1]?.getTimestamp() ?? start
        return (
          <DebugOperationText
            // biome-ignore lint/suspicious/noArrayIndexKey: the list only grows
            key={index}
            operation={operation}
            elaspedTime={seconds(operation.getTimestamp() - before)}
            totalElapsedTime={seconds(operation.getTimestamp() - start)}
          />
        )
      })}
    </View>
  )
}

/** Both times in seconds, the first one that of the step alone. */
type TextProps = { operation: DebugOperation; elaspedTime: string; totalElapsedTime: string }

function DebugOperationText({ operation, elaspedTime, totalElapsedTime }: TextProps) {
  // A step of 0.250 s gives 250 / 100, rounded down to 2, the third shade. One of 1.7 s would give
  // 17 and is held at 10, the last shade, so anything from 1 s on is red.
  const step = Math.min(Math.floor((Number(elaspedTime) * 1000) / RAMP_STEP), RAMP.length - 1)
  const color = operation.getType() === STARTUP ? RAMP[step] : colors.white
  return (
    <FontText style={[styles.operation, { color }]}>
      {`${totalElapsedTime}s, ${operation}, ${elaspedTime}s`}
    </FontText>
  )
}

const seconds = (milliseconds: number) => (milliseconds / 1000).toFixed(3)

const styles = StyleSheet.create({
  overlay: { position: 'absolute', backgroundColor: colors.transparent200 },
  title: { color: colors.white },
  operation: { fontVariant: ['tabular-nums'] },
})
