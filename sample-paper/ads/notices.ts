/** What the paper puts between, above and into its pages, with the switch "ads". */
import { type Answer, json, type Operation, type Question } from '../answers.ts'
import { commandAddress, sheet } from '../sheet.ts'
import { entry } from '../switches.ts'
import { type Advert, advertFrame, advertPage, adverts } from './adverts.ts'

/** As a service draws it. */
type FramedAdvert = { framed: keyof typeof adverts }

type Notice = {
  /** When and where it shows, in the words of the app. */
  rules: Record<string, string>
  advert: Advert | FramedAdvert
  /** What its page tells the app, and after how many milliseconds. */
  tells?: { command: string; after: number }
}

/** By number. The app takes the first one that fits. */
const notices: Record<string, Notice> = {
  1: {
    rules: {
      type: 'between_pages',
      time_to_show_first: '2',
      time_to_show_after_first: '60',
      should_wait_for_local: '1',
      show_button_after_x_seconds: '3',
    },
    advert: adverts.railway,
    tells: { command: 'ad_loaded', after: 500 },
  },
  2: {
    rules: {
      type: 'between_pages',
      show_after_x_articles: '3',
      is_remove_after_x_seconds: '1',
      remove_after_x_seconds: '10',
    },
    advert: adverts.theatre,
  },
  3: { rules: { type: 'between_pages', show_over_page: 'A3' }, advert: { framed: 'bicycles' } },
  4: { rules: { type: 'instory_middle', width: '300', height: '250' }, advert: adverts.bicycles },
  5: { rules: { type: 'bottom', height: '60', display_on_app_type_newspaper: '1' }, advert: adverts.tea },
  6: { rules: { type: 'normal', height: '90' }, advert: adverts.stoves },
  7: { rules: { type: 'mobile_top_of_page', height: '50' }, advert: adverts.stoves },
  8: { rules: { type: 'above_index', height: '60' }, advert: adverts.tea },
  9: { rules: { type: 'instory_top', width: '300', height: '100', align: 'right' }, advert: adverts.tea },
  10: { rules: { type: 'instory_bottom', width: '300', height: '250' }, advert: adverts.theatre },
}

const EVERYWHERE = { is_disabled: '0', is_android: '1', is_ipad: '1', is_iphone: '1' }

export const advertisements: Operation = ({ paper }) => {
  if (!paper.is('ads')) return json({ result: {} })
  const rules = Object.entries(notices).map(([number, { rules }]) => {
    return [`notice_${number}`, { ...EVERYWHERE, ...rules }]
  })
  return json({ result: { 'noticeconfig.cfg': Object.fromEntries(rules) } })
}

export function noticePage({ query, pagesOrigin }: Question): Answer {
  const notice = entry(notices, query.get('n') ?? '')
  if (!notice) {
    const close = `<a href="${commandAddress('closeInterstitial')}">Good to know</a>`
    return sheet('A notice', `<p>The desk is closed on Sunday.</p><p>${close}</p>`)
  }
  const { advert } = notice
  if ('framed' in advert)
    return advertPage(adverts[advert.framed], pagesOrigin, '', advertFrame(advert.framed, pagesOrigin))
  return advertPage(advert, pagesOrigin, notice.tells && tell(notice.tells))
}

/** Pages of this port have no origin, and the app can't see where they go: but it sees what they open. */
const tell = ({ command, after }: NonNullable<Notice['tells']>) =>
  `<script>setTimeout(() => window.open('local://${command}'), ${after})</script>`
