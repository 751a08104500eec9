/** What follows when the reader presses an extra. */
import { delay } from 'es-toolkit'
import { links } from '../../../../host/links/Links'
import { patience } from '../../../../host/patience'
import {
  sendFolivoxExtraUrl,
  sendFolivoxExtraVideo,
  sendFolivoxExtraYoutube,
} from '../../../../lib/analytics/FolivoxAnalytics'
import { API } from '../../../../lib/core/API'
import { getAppServer } from '../../../../lib/core/AppValues'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { FolivoxAJAX } from '../../../../lib/core/FolivoxAJAX'
import { getActivePSetup } from '../../../../lib/core/Services'
import { setFolivoxStartupParams } from '../../../../lib/core/StartupParams'
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import type { Edition } from '../../../../lib/store/model/Edition'
import { PageExtraType } from '../../../../lib/store/model/ExtraLink'
import type { Page } from '../../../../lib/store/model/Page'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import { beginWait } from '../../../shared/progress/beginWait'
import { LoadingOverlay } from '../../../shared/progress/LoadingOverlay'
import type { ReaderNavigation } from '../../pages-layout-manager/pageTypes'
import { folivoxGallery } from '../gallery/GalleryParsers'

/** Where the extra lies. */
export type ExtraPlace = { edition?: Edition; page?: Page; navigation?: ReaderNavigation }

/** Milliseconds. The browser opens a window only for a few seconds after a touch. */
const PATIENCE_WITH_FILM = 3000

/** False leaves the press to what lies below the extra. */
type Action = (content: string, place: ExtraPlace) => boolean

/** Those that aren't named are opened by the system. */
const ACTIONS: ReadonlyMap<string, Action> = new Map<string, Action>([
  [PageExtraType.OPEN_APP, content => openOutside(StringUtils.decodeHTML(content))],
  [PageExtraType.URL, openAddress],
  [PageExtraType.OPEN_ISSUE, openAddress],
  [PageExtraType.OPEN_ARTICLE, openAddress],
  [PageExtraType.EXTERNAL_URL, openWebPage],
  [PageExtraType.MAIL, writeMail],
  [PageExtraType.VIDEO, playOutside],
  [PageExtraType.VIDEO_WEB, playInApp],
  [PageExtraType.BRIGHT_COVE, playInApp],
  [PageExtraType.YOUTUBE, playInApp],
  [PageExtraType.GALLERY, openGallery],
  [PageExtraType.PAGE, goToPage],
  [PageExtraType.POINTER, () => false],
  [PageExtraType.ADDON, () => false],
])

export function onExtraPress(type: string, encodedContent: string, place: ExtraPlace): boolean {
  const content = StringUtils.decodeURIComponent(encodedContent)
  if (content.includes(PageExtraType.MAIL)) return writeMail(content.replace(PageExtraType.MAIL, ''))
  const action = content.includes('tel:') ? undefined : ACTIONS.get(type)
  return (action ?? openOutside)(content, place)
}

/** Within the screens that the extra belongs to, or else in the whole app. */
export function navigate(route: string, params: object, { navigation }: ExtraPlace = {}): void {
  if (navigation) navigation.navigate(route, params)
  else NavigationService.main.navigate(route, params)
}

function openOutside(address: string): boolean {
  VelmoraPlatformUtils.openURL(address)
  return true
}

/** An address can ask for an issue or an article of the paper: then the app starts anew, and opens that. */
function openAddress(content: string, place: ExtraPlace): boolean {
  const { decodeHTML } = StringUtils
  const query = Object.entries(StringUtils.segmentUrl(content).getParams).map(pair => pair.map(decodeHTML))
  const params: Record<string, string> = Object.fromEntries(query)
  const asks = (name: string) => Object.hasOwn(params, name)
  if (!asks(PageExtraType.OPEN_ISSUE)) {
    if (!asks(PageExtraType.OPEN_ARTICLE)) return openWebPage(content, place)
    if (!params.artid || !params.goTo) return false
  }
  const server = params.pSetup && !params.machine ? { machine: getAppServer() } : {}
  setFolivoxStartupParams({ ...params, ...server })
  NavigationService.restart()
  return true
}

function openWebPage(url: string, place: ExtraPlace): boolean {
  navigate('WebScreen', { url }, place)
  sendFolivoxExtraUrl(url, place.edition, place.page)
  return true
}

/** To this recipient alone. */
function writeMail(content: string): boolean {
  const [recipient = '', query] = StringUtils.decodeHTML(content).split(/\?(.*)/s)
  // A plus stands for itself there.
  const asked = new URLSearchParams(query?.replaceAll('+', '%2B'))
  const texts = ['subject', 'body'].flatMap(name => {
    const text = asked.get(name)
    return text ? [`${name}=${encodeURIComponent(text)}`] : []
  })
  const address = encodeURIComponent(recipient).replaceAll('%40', '@')
  links.open(`mailto:${address}${texts.length > 0 ? `?${texts.join('&')}` : ''}`).catch(() => {})
  return true
}

function playInApp(content: string, place: ExtraPlace): boolean {
  navigate('WebScreen', { url: FolivoxAJAX.getVideoURL(getActivePSetup(), content), hideLogo: true }, place)
  sendFolivoxExtraYoutube(content, place.edition, place.page)
  return true
}

/** The system's player wants the address at which the film really lies. Over a bad line it has to find the way there itself. */
function playOutside(content: string, { edition, page }: ExtraPlace): boolean {
  wait('video', async check => {
    const late = delay(PATIENCE_WITH_FILM * patience.factor).then(() => ({ url: content }))
    const { url } = await Promise.race([API.head(content), late])
    check()
    VelmoraPlatformUtils.openURL(url)
    sendFolivoxExtraVideo(url, edition, page)
  })
  return true
}

function openGallery(content: string, place: ExtraPlace): boolean {
  const { edition, page } = place
  wait('gallery', async check => {
    const { data } = await API.ajax(StringUtils.convertFolivoxDomainToHTTPS(content))
    check()
    const origin = edition && page ? { edition, page } : {}
    navigate('GalleryScreen', { items: folivoxGallery(data), caller: 'epaper', ...origin }, place)
  })
  return true
}

function goToPage(page: string): boolean {
  EventRegister.emit('FOLIVOX_ON_EXTRA_GO_TO_PAGE_PRESS', { page })
  return true
}

/** What fails opens nothing, and the reader goes on. */
async function wait(id: string, work: (check: () => void) => Promise<void>): Promise<void> {
  const { end, check } = beginWait(id)
  LoadingOverlay.show({ id })
  await work(check).catch(() => {})
  end()
}
