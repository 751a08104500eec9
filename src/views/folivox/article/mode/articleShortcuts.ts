/** The keys and spoken words of an open article. Of two entries with the same key the first one counts. */
import { KEY_GROUPS, VOICE_GROUPS } from '../../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../../lib/shortcuts/ShortcutManager'
import type { ArticlePane } from '../pane/ArticlePane'
import { firstOnNextPage, firstOnPreviousPage } from './ArticleList'
import { zoom } from './articleActions'
import type { FolivoxArticleLayoutManager } from './FolivoxArticleLayoutManager'

export function articleShortcuts(manager: FolivoxArticleLayoutManager): readonly ShortcutEntry[] {
  const { props, list, reading, articleViewPager } = manager
  const press = (action: string) => () => manager.onItemPress(action)
  /** A held key goes on for as long as there was something to do. */
  const repeat = (act: () => boolean) => () =>
    act() ? manager.getCallbackRepeatPromise() : Promise.reject(new Error('There is nothing to move'))
  const inText = (act: (pane: ArticlePane) => void) => () => {
    const pane = manager.getCurrentPane()
    if (!pane?.isTextMode()) return false
    act(pane)
    return true
  }
  /** Where there is no text to move in, the keys are for the paper and the screen. */
  const inTextOr = (act: (pane: ArticlePane) => void, elsewhere: () => unknown) => () =>
    inText(act)() || elsewhere()
  const goToPreviousPage = () =>
    articleViewPager.current?.scrollTo(firstOnPreviousPage(list.items, list.currentPosition))
  const goToNextPage = () =>
    articleViewPager.current?.scrollTo(firstOnNextPage(list.items, list.currentPosition))

  return [
    { keys: ['PAGE_UP'], callback: inTextOr(pane => pane.scrollPageUp(), goToPreviousPage) },
    { keys: ['PAGE_DOWN'], callback: inTextOr(pane => pane.scrollPageDown(), goToNextPage) },
    { keys: ['SHIFT_SPACE'], callback: inText(pane => pane.scrollPageUp()), stopPropagation: true },
    {
      keys: ['SPACE'],
      callback: inTextOr(pane => pane.scrollPageDown(), press('toggleFullScreen')),
      stopPropagation: true,
    },
    { keys: KEY_GROUPS.UP, callbackRepeat: repeat(inText(pane => pane.scrollUp())) },
    // Elsewhere the keys are for the button that has the focus.
    {
      keys: KEY_GROUPS.SELECT,
      callback: () => props.accessibilityEnabled && inText(pane => pane.selectAccessibilityItem())(),
    },
    { keys: KEY_GROUPS.DOWN, callbackRepeat: repeat(inText(pane => pane.scrollDown())) },
    { keys: KEY_GROUPS.HOME, callback: inText(pane => pane.scrollToHrBefore()) },
    { keys: KEY_GROUPS.END, callback: inText(pane => pane.scrollToHrAfter()) },

    { keys: VOICE_GROUPS.READ(), callback: () => reading.startTTS() },
    { keys: VOICE_GROUPS.STOP(), callback: () => reading.stopTTS() },
    { keys: VOICE_GROUPS.WHAT(), callback: reading.whatTTS },

    { keys: VOICE_GROUPS.NEXT(), callback: manager.goNext },
    { keys: VOICE_GROUPS.PREVIOUS(), callback: manager.goPrev },
    { keys: KEY_GROUPS.LEFT, callbackRepeat: repeat(manager.goLeft) },
    { keys: KEY_GROUPS.RIGHT, callbackRepeat: repeat(manager.goRight) },
    { keys: VOICE_GROUPS.PREVIOUS_PAGE(), callback: goToPreviousPage },
    { keys: KEY_GROUPS.PAGE_UP, callback: goToPreviousPage },
    { keys: VOICE_GROUPS.NEXT_PAGE(), callback: goToNextPage },
    { keys: KEY_GROUPS.PAGE_DOWN, callback: goToNextPage },
    { keys: VOICE_GROUPS.GO_UP(), callback: press('goUp'), stopPropagation: true },
    { keys: KEY_GROUPS.OPEN, callback: press('goUp'), stopPropagation: true },

    { keys: ['V'], callback: reading.toggleTTS },
    { keys: KEY_GROUPS.LESS, callback: () => zoom(manager, 'Decrease') },
    { keys: KEY_GROUPS.MORE, callback: () => zoom(manager, 'Increase') },
    // The system's Back: it leads to where the reader was.
    { keys: KEY_GROUPS.CLOSE, callback: () => false, stopPropagation: true },
    { keys: ['S'], callback: press('share'), stopPropagation: true },
    { keys: ['P'], callback: press('print'), stopPropagation: true },
  ]
}
