/** The sample paper's pages in the reader's pager, as on a phone, with an issue that lies on the device. */
import { createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { issueDate } from '../sample-paper/issueDates.ts'
import { offline } from '../src/host/offline/Offline.ts'
import type { PaperSetupConfig } from '../src/lib/config/PaperSetupConfig.ts'
import { getActivePSetup, getFolivoxConfig } from '../src/lib/core/Services.ts'
import { openPaper } from '../src/lib/core/testPaper.ts'
import { NewspaperManager } from '../src/lib/issues/newspaper/NewspaperManager.ts'
import { FolivoxDatabasesManager } from '../src/lib/store/FolivoxDatabasesManager.ts'
import { PlatformUtils } from '../src/lib/utils/PlatformUtils.ts'
import { PagesLayoutManager } from '../src/views/folivox/pages-layout-manager/PagesLayoutManager.tsx'
import { ZoomDevice } from '../src/views/folivox/pages-layout-manager/zoom/ZoomDevice.ts'

/**
 * In CSS pixels. Other benchmarks size their containers and plain frames by it too, so a change
 * here shifts their results as well.
 */
export const VIEW = { width: 412, height: 800 }

/**
 * Prepares everything up to the drawing: `open` can then be called with an element to mount the
 * pager there, and resolves to a function that closes it.
 */
export async function openPager(paper: string) {
  await offline.start()
  await openPaper(paper, 'sample')
  // Comes before the download, so that no issue of an earlier run is found in the database.
  await FolivoxDatabasesManager.resetDatabase()
  const setup = getActivePSetup() as PaperSetupConfig
  const manager = new NewspaperManager(setup)
  await manager.init()
  // The pages are read from the database that the download hands back, so the two steps can't
  // change places.
  const { downloadedDB } = await manager.downloadNewspaper(issueDate(0), 'Main')
  await manager.loadPages(downloadedDB)
  const newspaper = manager.getCurrentNewspaper()
  const page = newspaper?.getPages()[0]
  if (!newspaper || !page) throw new Error('The issue has no pages')

  await PlatformUtils.initPlatformInfo()
  await getFolivoxConfig().init()
  ZoomDevice.init()
  const open = async (place: HTMLElement) => {
    const root = createRoot(place)
    // Resolves when the pager reports that it has loaded. If it never does, `open` doesn't return
    // either.
    await new Promise<void>(onLoaded =>
      root.render(
        createElement(PagesLayoutManager, {
          newspaper,
          currentPageId: page.getPageId(),
          numberOfShowedPages: 1,
          size: VIEW,
          navigation: { navigate: () => {} },
          // The callbacks below keep the pager on its own: no animated buttons, no open article,
          // no zoom by a single tap.
          animateButtons: () => false,
          getCurrentArticle: () => undefined,
          isSingleTapToZoomEnabled: () => false,
          onArticlePress: () => {},
          onPanChange: () => {},
          onScaleChange: () => {},
          onPageRangeChange: () => {},
          onLoaded,
        }),
      ),
    )
    return () => {
      // Proves that the gesture has worked before its times are believed: the page's image has to
      // be wider than the view's 412 pixels. Without an image the width counts as 0, which throws
      // too, and the root then stays mounted.
      const width = place.querySelector('[role=img]')?.getBoundingClientRect().width ?? 0
      if (width <= VIEW.width) throw new Error('The fingers have not enlarged the page')
      root.unmount()
    }
  }
  return { open, manager, page, newspaper }
}
