/** What lies under "/ads/": advertisements with an address of their own, and a stand-in for an ad service. */
import { readFileSync } from 'node:fs'
import { type Answer, failure, html, javascript, type Question } from '../answers.ts'
import { entry } from '../switches.ts'
import { advertFrame, advertPage, adverts, creativePage } from './adverts.ts'

const fileOf = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')
const [SERVICE, SLOT] = [fileOf('./service.js'), fileOf('./slot.html')]

/** What the ad service has for each of its units. For any other it has nothing. */
const UNITS: Record<string, keyof typeof adverts> = {
  '/1234/tidings': 'tea',
  '/1234/tidings/inside': 'bicycles',
  '/1234/tidings/ios': 'stoves',
}

const FILES: Record<string, (question: Question) => Answer> = {
  'top.html': ({ pagesOrigin }) => advertPage(adverts.stoves, pagesOrigin),
  'bottom.html': ({ pagesOrigin }) => advertPage(adverts.tea, pagesOrigin),
  'slot.html': () => html(SLOT),
  'creative.html': ({ query, pagesOrigin }) => {
    const advert = entry(adverts, query.get('advert') ?? '')
    return advert ? creativePage(advert, pagesOrigin) : failure(404, 'There is no such advertisement.')
  },
  'service.js': ({ pagesOrigin }) => {
    const stock = Object.entries(UNITS).map(([unit, advert]) => [unit, advertFrame(advert, pagesOrigin)])
    const script = `${SERVICE}\nopenAdService(${JSON.stringify(Object.fromEntries(stock))})`
    return javascript(script)
  },
}

export function adFile(question: Question): Answer {
  const answer = entry(FILES, question.path.replace('/ads/', ''))
  return answer ? answer(question) : failure(404, 'There is no such advertisement.')
}
