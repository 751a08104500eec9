/** Makes links of the web addresses that stand in an article's text as plain words. */
import { NetworkUtils } from '../../../../../lib/utils/NetworkUtils'
import { attributeText } from './attributes'

const ENDINGS = `com eu edu org net tv ch it biz gov mil nl de at ag info ca fr uk ac au ky be bm bz cn coop es eg hk in int
  jobs jp museum mx name nato nom pro ru sg store tr tw travel web dk us tk li co ly am me cc ie va no se fi global la gl sk
  lt ua community expert restaurant cl ltd ba aero`

const ENDING = new RegExp(`\\.(?:${ENDINGS.split(/\s+/).join('|')})(?![a-z\\d])`, 'i')
const NAME_BEFORE = /[a-z\d.\-_/:@]*$/i
/** A full stop behind an address belongs to the sentence; "&amp;" stands between the parts of its query. */
const END = /\.?(?:[ ,)<"']|(?<!\?\S*)&amp;|&(?!amp;)[^;]{0,6};)|\.$/

/** A text can hold any number of words that look like addresses. */
const MOST_CANDIDATES = 40

export function extractLinks(text: string): string {
  let output = ''
  let start = 0
  for (let count = 0; count < MOST_CANDIDATES; count++) {
    const rest = text.slice(start)
    const dot = rest.search(ENDING)
    if (dot < 0) break
    const from = rest.slice(0, dot).search(NAME_BEFORE)
    const length = rest.slice(from).search(END)
    const to = length < 0 ? rest.length : from + length
    const [before, candidate] = [rest.slice(0, from), rest.slice(from, to)]
    output +=
      before + (isAddress(candidate, before) && isPlain(text, start + from) ? link(candidate) : candidate)
    start += to
  }
  return output + text.slice(start)
}

function isAddress(candidate: string, before: string): boolean {
  return !/@|^[/.]|\.\.|folivox.+\.jpg/.test(candidate) && !/myonclick\s*=/.test(before)
}

/** Neither inside a tag nor a link already. */
function isPlain(text: string, place: number): boolean {
  const lastBefore = (what: string) => (place === 0 ? -1 : text.lastIndexOf(what, place - 1))
  return lastBefore('<') <= lastBefore('>') && lastBefore('<a ') <= lastBefore('</a>')
}

function link(candidate: string): string {
  const address = candidate.replace(/[\r\n]/g, '')
  const href = NetworkUtils.addDefaultProtocol(address.replaceAll('&amp;', '&'))
  return `<a class="html-link" href="${attributeText(href)}">${address}</a>`
}
