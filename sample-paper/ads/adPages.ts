/** What lies under "/ads/": advertisements with an address of their own, and a stand-in for an ad service. */
import { readFileSync } from 'node:fs'
import { type Answer, failure, html, javascript, type Question } from '../answers.ts'
import { entry } from '../switches.ts'
import { type Advert, advertHtml, advertPage, adverts } from './adverts.ts'

const fileOf = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')
const [SERVICE, SLOT] = [fileOf('./service.js'), fileOf('./slot.html')]

/** What the ad service has for each of its units. For any other it has nothing. */
const UNITS: Record<string, Advert> = {
  '/1234/tidings': adverts.tea,
  '/1234/tidings/inside': adverts.bicycles,
  '/1234/tidings/ios': adverts.stoves,
}

const FILES: Record<string, (question: Question) => Answer> = {
  'top.html': ({ pagesOrigin }) => advertPage(adverts.stoves, pagesOrigin),
  'bottom.html': ({ pagesOrigin }) => advertPage(adverts.tea, pagesOrigin),
  'slot.html': () => html(SLOT),
  'service.js': ({ pagesOrigin }) => {
    const stock = Object.entries(UNITS).map(([unit, advert]) => [unit, advertHtml(advert, pagesOrigin)])
    const script = `${SERVICE}\nopenAdService(${JSON.stringify(Object.fromEntries(stock))})`
    return javascript(script)
  },
}

export function adFile(question: Question): Answer {
  const answer = entry(FILES, question.path.replace('/ads/', ''))
  return answer ? answer(question) : failure(404, 'There is no such advertisement.')
}
