/** What a paper's own index page asks of the app, and the way from the index to the paper's other issues. */
import { locals, tabs } from '../../../../lib/config/OptionspageUtils'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import type { UrlSegments } from '../../../../lib/utils/strings/addresses'
import { isOptionsPageReachable } from '../../screen/optionsPage'

type Index = {
  edition: Edition | undefined
  accessibilityEnabled: boolean
  onIndexClose: () => void
  /** Without a page when the edition has none of that name. */
  onIndexScrollToPage: (page?: Page) => void
}

export function openEditions(accessibilityEnabled: boolean): void {
  if (!isOptionsPageReachable()) EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
  else if (accessibilityEnabled) EventRegister.emit('OPEN_OPTIONSPAGE_ACCESSIBILITY')
  else EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.home, getParams: { accessibilityMode: '0' } })
}

/** The first command whose name is part of the request counts. */
export function followIndexRequest({ domain, getParams }: UrlSegments, index: Index): void {
  const asksFor = (command: string) => domain.includes(command)
  const { pageNumber, url } = getParams
  if (asksFor(locals.SCROLL_TO_PAGE) && pageNumber) {
    if (index.edition) index.onIndexScrollToPage(findPage(index.edition.getPages(), pageNumber))
  } else if (asksFor(locals.CLOSE_ARTICLE)) {
    index.onIndexClose()
  } else if (asksFor(locals.OPEN_OPTIONSPAGE)) {
    openEditions(index.accessibilityEnabled)
  } else if (asksFor(locals.OPEN_BROWSER) && url) {
    NavigationService.main.navigate('WebScreen', { url, onClose: () => PlatformUtils.colorBars() })
  }
}

/** The index can name a section that the edition doesn't: "A3" is then the page "3". */
function findPage(pages: readonly Page[], label: string): Page | undefined {
  const name = PageUtils.removeZerosFromPageNumber(label)
  return (
    PageUtils.getPageByPageNumber(pages, name) ?? PageUtils.getPageByPageNumber(pages, name.replace(/\D/, ''))
  )
}
