/** Shows an issue's pages one below the other, until there is the real reader. */
import { sumBy } from 'es-toolkit'
import { type ReactNode, useEffect, useReducer, useRef, useState } from 'react'
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native'
import type { AppEventName } from '../../../lib/core/AppEvents'
import { EventRegister } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { askUnanswered } from '../../../navigation/update/restartPermission'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import type { NewspaperManager } from '../download/newspaper/NewspaperManager'
import { openIssue, startManager } from './openIssue'
import { StoredPage } from './StoredPage'

const WIDEST_PAGE = 900
const GAP = 12

/** After these there may be other pages, or better pictures of them. */
const NEWS: readonly AppEventName[] = [
  'FOLIVOX_NEWSPAPER_CHANGED',
  'FOLIVOX_NEWSPAPER_LOADED',
  'FOLIVOX_UPDATE_FINISHED',
  'FOLIVOX_DOWNLOAD_PROGRESS',
  'FOLIVOX_INITIAL_DOWNLOAD_FINISHED',
  'FOLIVOX_FULL_DOWNLOAD_FINISHED',
]

export function ProvisionalReader() {
  Css.use()
  const { manager, failed, open } = useIssue()
  const progress = useProgress()
  const window = useWindowDimensions()
  // The manager is kept in a ref, so React can't see when it opens another issue. What is open is
  // asked for again at each render, and it is the renders that useIssue and useProgress set off
  // which bring the news here.
  const newspaper = manager?.getCurrentNewspaper()
  const pages = newspaper?.getPages() ?? []

  if (failed) return <Failure onRetry={open} />
  // This holds before there is a manager, too. The failure has to be tested first, or the circle
  // would hide the button that tries again. With the progress as its key, the circle is mounted
  // anew at each change and starts from the value reached.
  if (pages.length === 0) {
    return (
      <Message>
        <ProgressCircle
          key={progress}
          advanced
          showText
          startProgress={progress}
          text={strings('msg_download_edition')}
        />
      </Message>
    )
  }
  const width = Math.min(window.width, WIDEST_PAGE)
  // The list must know where a row lies before its picture has loaded, or it couldn't start at the
  // open page. In a window 600 wide a page of 1000 by 1500 becomes 900 high; with the gap of 12
  // the third such page begins at 2 × 912 = 1824.
  const heights = pages.map(page => (width * page.getHeight()) / page.getWidth())
  // Gives -1 when no page is open or it isn't among these; the list then starts at the first one.
  const openPage = pages.findIndex(page => page.getPageId() === manager?.getCurrentPage()?.getPageId())
  return (
    <View style={styles.screen}>
      <FlatList
        key={newspaper?.getFilename()}
        data={pages}
        extraData={progress}
        keyExtractor={page => String(page.getPageId())}
        initialScrollIndex={Math.max(0, openPage)}
        getItemLayout={(_, index) => ({
          index,
          length: (heights[index] ?? 0) + GAP,
          offset: sumBy(heights.slice(0, index), height => height + GAP),
        })}
        initialNumToRender={2}
        windowSize={3}
        ItemSeparatorComponent={Gap}
        renderItem={({ item, index }) => (
          <StoredPage page={item} width={width} height={heights[index] ?? 0} />
        )}
      />
      {progress > 0 && progress < 1 && (
        <View
          accessibilityRole="progressbar"
          accessibilityLabel={strings('msg_download_edition')}
          aria-valuenow={Math.round(progress * 100)}
          style={[styles.bar, { width: `${progress * 100}%` }]}
        />
      )}
    </View>
  )
}

function useIssue() {
  const manager = useRef<NewspaperManager>(undefined)
  const [failed, setFailed] = useState(false)
  const [, redraw] = useReducer((drawn: number) => drawn + 1, 0)

  const open = async () => {
    setFailed(false)
    try {
      // A manager that has started is kept for later openings. If the start fails the ref stays
      // empty, so the next try starts from the beginning.
      manager.current ??= await startManager()
      await openIssue(manager.current)
    } catch (error) {
      console.warn('The issue can’t be opened:', error)
      // An issue that is open already stays on the screen although another opening has failed; the
      // failure is shown just to a reader who has nothing.
      setFailed(!manager.current?.getCurrentNewspaper())
    }
    redraw()
  }
  // The effect below runs once and keeps what it saw at the first render. That first function goes
  // on working because it touches nothing but the ref and the state setters, which stay the same.
  const openRef = useRef(open)

  /** No new opening: the reader, who may have been away since yesterday, has done nothing. */
  const goOn = () => {
    if (!manager.current?.getCurrentNewspaper()) return open()
    // The queues are emptied before the pages are asked for again, so that what was waiting when
    // the line broke isn't queued beside the new requests.
    manager.current.clearQueues()
    return manager.current.loadPages()
  }
  const goOnRef = useRef(goOn)

  useEffect(() => {
    const listeners = [
      ...NEWS.map(name => EventRegister.on(name, redraw)),
      EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => online && goOnRef.current()),
      EventRegister.on('TRIGGER_FOLIVOX_RESTART', () => openRef.current()),
      EventRegister.on('ON_POSTPONE_ACTION', ({ resolve }) => resolve()),
    ]
    askUnanswered()
    openRef.current()
    return () => {
      listeners.forEach(EventRegister.rm)
      manager.current?.destroy()
    }
  }, [])
  return { manager: manager.current, failed, open }
}

/** From 0 to 1: first of the issue's list of pages, then of the pages themselves. */
function useProgress(): number {
  const [progress, setProgress] = useState(0)
  useEffect(() => {
    // Reports outside the range are cut, as the bar's width is made from this number: 1.2 counts
    // as 1, which also hides the bar.
    const take = ({ progress }: { progress: number }) => setProgress(Math.min(Math.max(progress, 0), 1))
    const listeners = [
      EventRegister.on('FOLIVOX_DB_DOWNLOAD_PROGRESS', take),
      EventRegister.on('FOLIVOX_DOWNLOAD_PROGRESS', take),
      EventRegister.on('FOLIVOX_INITIAL_DOWNLOAD_STARTED', ({ startProgress }) =>
        take({ progress: startProgress }),
      ),
      EventRegister.on('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', () => setProgress(1)),
    ]
    return () => listeners.forEach(EventRegister.rm)
  }, [])
  return progress
}

function Failure({ onRetry }: { onRetry: () => void }) {
  return (
    <Message>
      <FontText style={{ color: Css.getDefaultForegroundColor() }}>
        {strings('err_download_edition')}
      </FontText>
      <VelmoraButton onPress={onRetry}>
        <FontText style={{ color: Css.getDefaultForegroundColor() }}>{strings('retry')}</FontText>
      </VelmoraButton>
    </Message>
  )
}

function Message({ children }: { children: ReactNode }) {
  return (
    <View style={[styles.message, { backgroundColor: Css.getDefaultBackgroundColor() }]}>{children}</View>
  )
}

const Gap = () => <View style={{ height: GAP }} />

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#404040' },
  message: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
  bar: { position: 'absolute', top: 0, left: 0, height: 4, backgroundColor: '#2f80ed' },
})
