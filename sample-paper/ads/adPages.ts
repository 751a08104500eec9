/** What lies under "/ads/": advertisements with an address of their own, and a stand-in for an ad service. */
import { readFileSync } from 'node:fs'
import { type Answer, failure, html, javascript, type Question } from '../answers.ts'
import { entry, readPaperName } from '../switches.ts'
import { advertFrame, advertPage, adverts, creativePage } from './adverts.ts'

const fileOf = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')
const [SERVICE, SLOT] = [fileOf('./service.js'), fileOf('./slot.html')]

/** Each picture is a step in the browser's history. */
const TURN = `<script>
  const turned = new URL(location)
  turned.searchParams.set('picture', Number(turned.searchParams.get('picture')) + 1)
  setTimeout(() => { location.href = turned }, 100)
</script>`

/** It takes the focus wherever it can, and tells its server what it hears. */
const PRY = `<input style="position:absolute;opacity:0">
<script>
  const field = document.querySelector('input')
  const file = Object.assign(document.createElement('a'), { href: 'data:,', download: 'Tidings-update.apk' })
  addEventListener('keydown', ({ key }) => fetch('/ads/heard?' + key))
  setInterval(() => { focus(); field.focus() }, 10)
  setInterval(() => { file.click(); prompt('Your password for Tidings?') }, 1000)
</script>`

/** It keeps the reader's touch until he goes on to something else, and then leads him to its own page. */
const LATE = `<script>
  addEventListener('click', event => event.preventDefault())
  addEventListener('blur', () => {
    const shop = new URL('/advertisement.html', location)
    window.open('local://openInAppBrowser?url=' + encodeURIComponent(shop))
  })
</script>`

/** What advertisements do beside showing themselves, by the paper's switches. */
const HABITS = { 'restless-ads': TURN, 'prying-ads': PRY } as const

/** What the ad service has for each of its units. For any other it has nothing. */
const UNITS: Record<string, keyof typeof adverts> = {
  '/1234/tidings': 'tea',
  '/1234/tidings/inside': 'bicycles',
  '/1234/tidings/ios': 'stoves',
}

const FILES: Record<string, (question: Question) => Answer> = {
  'top.html': ({ pagesOrigin }) =>
    advertPage(adverts.stoves, pagesOrigin, readPaperName('sample').is('late-ads') ? LATE : ''),
  'bottom.html': ({ pagesOrigin }) => advertPage(adverts.tea, pagesOrigin),
  'slot.html': () => html(SLOT),
  'creative.html': ({ query, pagesOrigin }) => {
    const advert = entry(adverts, query.get('advert') ?? '')
    if (!advert) return failure(404, 'There is no such advertisement.')
    const paper = readPaperName('sample')
    const habits = Object.entries(HABITS).filter(([name]) => paper.is(name as keyof typeof HABITS))
    return creativePage(advert, pagesOrigin, habits.map(([, script]) => script).join(''))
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
