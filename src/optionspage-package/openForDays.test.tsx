/** A newsstand that is left open: it follows the paper, and keeps the reader's place. */
import { View } from 'react-native'
import { afterEach, expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../tools/pause'
import { type HttpRequest, http } from '../host/http/Http'
import { networkReturn } from '../host/network/networkReturn'
import { type Connection, reachability } from '../host/network/Reachability'
import { EventRegister } from '../lib/core/EventRegister'
import { isRecord } from '../lib/utils/json'
import { StorageUtils } from '../lib/utils/StorageUtils'
import { KitRoot } from '../views/shared/KitRoot'
import { Root } from './Root'
import { hostProps } from './testNewsstand'

afterEach(() => vi.restoreAllMocks())

/**
 * The given props come last, so a test can replace the setup or add to the host's functions.
 */
const newsstand = (props: object = {}) => (
  <KitRoot>
    <View style={{ height: 800, width: 400 }}>
      <Root
        {...hostProps}
        pSetup="sample"
        server={inject('paper')}
        onClose={() => {}}
        needsCssProvider={false}
        {...props}
      />
    </View>
  </KitRoot>
)

const tab = (name: string) => page.getByRole('tab', { name, exact: true })
const button = (name: string | RegExp) => page.getByRole('button', { name })
/**
 * Day and month are formatted apart and joined by hand, because English formatting in one go would
 * put the month first: "5 Mar" is wanted, not "Mar 5".
 */
const dayOf = (daysAgo: number) => {
  const day = new Date()
  day.setDate(day.getDate() - daysAgo)
  const name = (options: Intl.DateTimeFormatOptions) => day.toLocaleDateString('en', options)
  return {
    date: `${name({ day: 'numeric' })} ${name({ month: 'short' })}`,
    weekday: name({ weekday: 'long' }),
    month: name({ month: 'long', year: 'numeric' }),
    full: `${name({ day: 'numeric' })} ${name({ month: 'long', year: 'numeric' })}`,
  }
}
const heading = (daysAgo: number) => {
  const { weekday, date } = dayOf(daysAgo)
  return page.getByRole('heading', { name: `${weekday} ${date}` }).first()
}

/**
 * Tells the newsstand by the event alone that the app was in the background and is active again;
 * the browser's page itself never leaves the front.
 */
const comeBack = () => {
  const change = { currentAppState: 'background', nextAppState: 'active' }
  EventRegister.emit('ON_STATE_CHANGE_GOING_FOREGROUND', change)
}

async function chooseDay(daysAgo: number): Promise<void> {
  await button('Calendar').click()
  const { month, full } = dayOf(daysAgo)
  // The calendar opens on the current month. Month and year are compared together, and another
  // month's button is pressed first, as on the 2nd for a day three days ago.
  if (month !== dayOf(0).month) await button(month).click()
  await button(full).click()
  await expect.element(heading(daysAgo)).toBeVisible()
}

/** The specials are asked for last. */
async function loadAnew(): Promise<void> {
  // Calls from before, such as those of an earlier loadAnew, would satisfy isAsked at once, so
  // they are cleared before the event goes out. Seeing the last request means that the ones before
  // it have been sent, not that their answers are shown: callers still wait for what they expect.
  const send = vi.spyOn(http, 'request')
  const isAsked = () => send.mock.calls.some(([{ url }]) => url.includes('editionsListMenu'))
  send.mockClear()
  comeBack()
  await expect.poll(isAsked).toBe(true)
}

/** Until the given function is called, the server has no issue of today. */
function startYesterday(): () => void {
  // Taken before the spy is set, since the replacement calls it for the real answer; http.request
  // itself would by then be the replacement.
  const send = http.request
  let isToday = false
  // Swedish dates are written year first, so 5 March 2024 gives "2024-03-05" and, without the
  // hyphens, "20240305", the form of the keys in "pics".
  const today = new Date().toLocaleDateString('sv').replaceAll('-', '')
  vi.spyOn(http, 'request').mockImplementation(async (request: HttpRequest) => {
    const answer = await send(request)
    const pics = isRecord(answer.data) && answer.data.pics
    if (!isToday && isRecord(pics)) for (const issues of Object.values(pics)) delete (issues as never)[today]
    // The issues were deleted from the parsed data, so the text is written anew from it: whichever
    // of the two a caller reads, today is missing.
    return { ...answer, text: JSON.stringify(answer.data) }
  })
  return () => {
    isToday = true
  }
}

test('in the morning it has the new issue when the reader comes back, unless he has chosen a day', async () => {
  const dawn = startYesterday()
  await render(newsstand())
  await tab('TODAY').click()
  await expect.element(heading(1)).toBeVisible()
  // From here on the answers are whole, but the newsstand has to ask again to notice, which
  // loadAnew brings about.
  dawn()
  await loadAnew()
  await expect.element(heading(0)).toBeVisible()

  // The same reload that has just moved the heading to today must now leave it alone, because the
  // day was picked by hand.
  await chooseDay(3)
  await loadAnew()
  await expect.element(heading(3)).toBeVisible()
})

test('what was opened without a network is there when the network returns', async () => {
  const connection = vi.spyOn(reachability, 'current').mockResolvedValue({ type: 'none', reachable: false })
  // Holds the listener that the newsstand registers, so that the test can report a connection
  // later. The empty function only stands in until then.
  let report = (_: Connection) => {}
  vi.spyOn(reachability, 'subscribe').mockImplementation(listener => {
    report = listener
    return () => {}
  })
  const request = vi.spyOn(http, 'request').mockRejectedValue(new Error('offline'))
  await render(newsstand({ pSetup: 'sample.in-a-tunnel' }))
  await expect.element(page.getByText('The page is not available offline')).toBeVisible()
  request.mockRestore()
  connection.mockRestore()
  // The failing spy is gone by now. This one lets requests through and merely counts those made
  // after the network's return.
  const send = vi.spyOn(http, 'request')
  // The browser tells all who listen.
  networkReturn.tell()
  report({ type: 'wifi' })
  await expect.element(heading(0)).toBeVisible()
  // Two signals have told of the return, yet the list may be asked for only once. The word
  // boundary keeps "editionsListMenu" out of the count.
  expect(send.mock.calls.filter(([{ url }]) => /=editionsList\b/.test(url))).toHaveLength(1)
})

test('what a silent line has kept back comes with the next answer, though all the while it counted as a network', async () => {
  vi.spyOn(reachability, 'current').mockResolvedValue({ type: 'wifi' })
  const request = vi.spyOn(http, 'request').mockRejectedValue(new Error('no answer'))
  await render(newsstand({ pSetup: 'sample.silent-line' }))
  await expect.element(page.getByRole('alert')).toBeVisible()
  request.mockRestore()
  // Reachability says "wifi" from beginning to end, so no change of connection can set off the
  // reload; this signal has to do it.
  networkReturn.tell()
  await expect.element(heading(0)).toBeVisible()
})

test('on a line that only counts as a network the stored list comes first', async () => {
  const paper = 'sample.dead-line'
  const { unmount } = await render(newsstand({ pSetup: paper }))
  await expect.element(tab('TODAY')).toBeVisible()
  // The first opening had answers and so could store the list. The second gets none, and a tab can
  // appear only from what was stored.
  await unmount()
  vi.spyOn(http, 'request').mockReturnValue(new Promise(() => {}))
  await render(newsstand({ pSetup: paper }))
  await expect.element(tab('TODAY')).toBeVisible()
})

test('what was stored since is offered without a network, also when a page is missing', async () => {
  const paper = 'sample.train'
  // The returned function is never called, so the list that gets stored ends with yesterday.
  // Today's issue can then be known only from the saved ones.
  startYesterday()
  const { unmount } = await render(newsstand({ pSetup: paper }))
  await expect.element(heading(1)).toBeInTheDocument()
  await unmount()
  const issue = new Date().toLocaleDateString('sv').replaceAll('-', '')
  // Each entry checks one thing: the main issue must bring today into the tab, the extra must be
  // offered under the downloads although its status differs, and the one of another setup must not
  // appear.
  const saved = [
    { edition: 'Main', issue, pSetup: paper, paper: 'smp', status: 0 },
    { edition: 'Late extra', issue, pSetup: paper, paper: 'smp', status: 1 },
    { edition: 'Elsewhere', issue, pSetup: 'weekly', paper: 'wkl', status: 1 },
  ]
  vi.spyOn(reachability, 'current').mockResolvedValue({ type: 'none', reachable: false })
  vi.spyOn(http, 'request').mockRejectedValue(new Error('offline'))
  await render(newsstand({ pSetup: paper, getSavedIssues: async () => saved }))
  await tab('TODAY').click()
  await expect.element(heading(0)).toBeVisible()
  await expect.element(button(/^Ellory & Bay, /).first()).toBeInTheDocument()
  await tab('DOWNLOADED').click()
  await expect.element(button(/^Late extra, /).first()).toBeVisible()
  // Looked at only after the extra is visible: an empty list of downloads would pass this check as
  // well.
  expect(button(/^Elsewhere, /).elements()).toEqual([])
})

test('under an earlier day a favourite whose issues come late shows that of the time', async () => {
  const paper = 'sample.earlier-books'
  // The favourite is stored before the newsstand opens, under a key that ends in this setup's
  // name, so the other tests don't get it.
  await StorageUtils.setItem('userSettings', `selectedEditions_${paper}`, 'Books---1')
  await render(newsstand({ pSetup: paper }))
  await tab('TODAY').click()
  await chooseDay(3)
  // With the day of three days ago chosen, the card has to carry the date of eight days ago.
  await expect.element(button(new RegExp(`^Books, .*${dayOf(8).date}`)).first()).toBeInTheDocument()
})

test('a folder has one name to read, and stays open when newer editions come', async () => {
  await render(newsstand())
  await tab('ARCHIVE').click()
  // Anchored at both ends, the pattern allows one word and the date, as in "Monday 4 Mar". A name
  // that is read out twice, or with anything added, doesn't match.
  const folder = new RegExp(`^\\w+ ${dayOf(1).date}$`)
  await expect.element(button(folder)).toBeInTheDocument()
  ;(button(folder).element() as HTMLElement).click()
  const wayBack = button(new RegExp(`^Back, .*${dayOf(1).date}$`))
  await expect.element(wayBack).toBeVisible()
  // The way back exists only while the folder is open, so finding it after the reload shows that
  // the reader wasn't thrown out.
  await loadAnew()
  await expect.element(wayBack).toBeVisible()
})

test('an open edition keeps the issues that came late, though they can’t be had again', async () => {
  const paper = 'sample.late-books'
  await fetch(`${inject('paper')}/switches/${paper}`, { method: 'POST', body: 'maxEditionsNotGrouped=1' })
  await render(newsstand({ pSetup: paper }))
  await tab('OTHERS').click()
  await expect.element(button('Books').first()).toBeInTheDocument()
  ;(button('Books').first().element() as HTMLElement).click()
  const issues = () => button(/^Books, \w+day/).elements().length
  await expect.poll(issues).toBe(2)

  const send = http.request
  const refused = vi.fn()
  // Only the requests for "editionsPics" fail. The list itself still loads, so the newsstand does
  // get a fresh one while the late issues can't be fetched.
  vi.spyOn(http, 'request').mockImplementation(request => {
    if (!request.url.includes('editionsPics')) return send(request)
    refused()
    return Promise.reject(new Error('no answer'))
  })
  comeBack()
  await expect.poll(() => refused).toHaveBeenCalled()
  // The right outcome is that nothing changes, which can't be awaited. The pause after the refusal
  // leaves time for the cards to vanish, if they were going to.
  await pause(300)
  expect(issues()).toBe(2)
})
