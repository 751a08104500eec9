/** What is on, as the sample's service knows it. */
import { View } from 'react-native'
import { beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { networkReturn } from '../../../host/network/networkReturn'
import { API } from '../../../lib/core/API'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getRssIndexManager } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { takeLogs } from '../../../lib/utils/testLogs'
import { readEvent } from '../../../lib/verticals/events/eventRecords'
import { daysOf, dayText } from '../../../lib/verticals/shared/timeRanges'
import { getVerticalsConfig } from '../../../lib/verticals/VerticalsConfig'
import { KitRoot } from '../../shared/KitRoot'
import { CustomNavigationContainer } from '../../shared/screen/CustomNavigationContainer'
import { VelmoraSafeAreaProvider } from '../../shared/screen/SafeArea'
import { VerticalEventNavigator } from './VerticalEventNavigator'

const SITE = 'https://www.ellory.example'
const Side = NavigationService.navigator.createStack()
/**
 * `ask` keeps the real method and has to be taken before the next line puts the spy in its place.
 * The other way round it would be the spy itself, and the answer given in `holdShownOff` would
 * call itself without end.
 */
const { get: ask } = API
/**
 * Without an answer of its own the spy passes calls on to the real method and records them. Tests
 * put other answers in its place, and `mockReset` brings the real one back, on which those that
 * wait for a second answer rely.
 */
const get = vi.spyOn(API, 'get')

beforeEach(async () => {
  // Of the tabs, which the library moves at once in tests.
  takeLogs(/running mock animations/)
  setLaunchSettings({ sites: { [SITE]: inject('pages') } })
  vi.stubEnv('VITE_EVENTS_SERVICE', `${SITE}/events`)
  // This forgets the recorded calls only, so that `listRequests` starts empty in each test. An
  // answer that a test has put in place would outlive it, so the test itself must reset the spy.
  get.mockClear()
  await openPaper(inject('paper'), 'sample')
  await getRssIndexManager().init()
})

/**
 * The navigator stands alone in a stack, with the entry of a reader as its parameters: the inner
 * screen to show and what that screen gets. The account stays the same while `pass` can differ,
 * since 'evening' is a login that the service refuses.
 */
async function open(pass = 'morning') {
  const entry = { screen: 'VerticalTabNavigator', params: { user: 'events', pass, portal: 'ellory' } }
  await render(
    <View style={{ height: 800 }}>
      <KitRoot>
        <VelmoraSafeAreaProvider>
          <CustomNavigationContainer independent>
            <Side.Navigator screenOptions={{ headerShown: false }}>
              <Side.Screen name="EventNavigator" component={VerticalEventNavigator} initialParams={entry} />
            </Side.Navigator>
          </CustomNavigationContainer>
        </VelmoraSafeAreaProvider>
      </KitRoot>
    </View>,
  )
}

const button = (name: string | RegExp) => page.getByRole('button', { name }).first()
const tab = (name: string) => page.getByRole('tab', { name })
/**
 * Only requests whose address ends in `/v1/events` count, so those for single events are left out.
 * The third argument of `API.get` holds the parameters, and `at(-1)` on the result is the latest
 * request.
 */
const listRequests = () =>
  get.mock.calls.filter(([url]) => url.endsWith('/v1/events')).map(([, , params]) => params)

test('a service that refuses the login leads to the filters', async () => {
  await open('evening')
  await button('Something went wrong, try to change some filters').click()
  await expect.element(button('Saved Searches')).toBeVisible()
})

test('a search for this weekend, used again later, means the weekend of that time', async () => {
  await open()
  const store = getVerticalsConfig().getEvents()
  // The name of the range and its two days disagree on purpose. The request must carry what
  // `daysOf` makes of 'this_weekend' today, not 9 and 10 March 2024, while the saved search itself
  // has to stay as it was.
  const old = { timeRange: 'this_weekend', startDate: '2024-03-09', endDate: '2024-03-10', searchTerm: 'a' }
  store.toggleSearch(old)
  await tab('Search').click()
  await button('Saved Searches').click()
  await button(/Date range: This Weekend/).click()
  // The same account goes on being used.
  await expect
    .poll(() => listRequests().at(-1))
    .toMatchObject({ ...daysOf(old), searchTerm: 'a', portal: 'ellory' })
  expect(store.getSearches()).toEqual([old])
  await expect.element(page.getByText(/ mi$/).first()).toBeVisible()
})

test('over a silent line the list says that it is on its way', async () => {
  // A promise that never settles stands for the silent line: there is neither an answer nor an
  // error, so the list remains in its waiting state.
  get.mockReturnValue(new Promise(() => {}))
  onTestFinished(() => void get.mockReset())
  await open()
  await expect.element(page.getByText(/^Loading/)).toBeVisible()
})

test('saved searches wait for no service', async () => {
  await open()
  const store = getVerticalsConfig().getEvents()
  const search = { categories: [6] }
  store.toggleSearch(search)
  onTestFinished(() => store.toggleSearch(search))
  await tab('Search').click()
  // The filters show nothing but a loading page until the categories are there. The line may fall
  // silent only after this button is visible, or it would never appear. The name Jazz for number 6
  // then comes from the categories that the filter screen hands on.
  await expect.element(button('Saved Searches')).toBeVisible()
  get.mockReturnValue(new Promise(() => {}))
  onTestFinished(() => void get.mockReset())
  await button('Saved Searches').click()
  await expect.element(button('Categories: Jazz')).toBeVisible()
})

test('what is kept in the list is a favourite on its page, and goes from there', async () => {
  await open()
  await button('Save for later').click()
  await tab('Favorites').click()
  await button('The orchestra of lost property').click()
  await expect.element(page.getByText('$10 - $25')).toBeVisible()
  await button('Remove from favorites').click()
  // Escape leads from the event's page back to the favorites, where the removal has to show.
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByText('Currently, there are no favorites!')).toBeVisible()
})

test('a kept event opens without its service', async () => {
  const { events } = getVerticalsConfig()
  events.toggleFavorite(readEvent({ eventId: 'kept', name: 'Soup at the hut', description: 'Bring a spoon' }))
  // Requests fail from before the screen opens, so the description seen below can only come from
  // the record that was kept.
  get.mockRejectedValue(new Error('The service is out of reach'))
  await open()
  await tab('Favorites').click()
  await button('Soup at the hut').click()
  await expect.element(page.getByText('Bring a spoon')).toBeVisible()
  get.mockReset()
  // The second toggle takes the favourite away again. The record passed here shares just the id
  // with the kept one, so the later tests begin without it.
  events.toggleFavorite(readEvent({ eventId: 'kept' }))
})

test('a kept event has its new dates as soon as the reader looks at what he has kept', async () => {
  const { events } = getVerticalsConfig()
  // It comes too late for the first page of the list.
  const eventId = 100
  const lastYear = [{ startDateTime: '2024-03-05T19:00:00Z' }]
  events.toggleFavorite(readEvent({ eventId, name: 'Jazz', instances: lastYear }))
  onTestFinished(() => events.toggleFavorite(readEvent({ eventId })))
  await open()
  const isOver = page.getByText('The event is over.')
  // Opening the list alone must not touch the kept record. The dates of last year are still there
  // at this point, so the change awaited below is brought about by the press on the Favorites tab.
  expect(events.getFavorite(eventId)?.instances).toEqual(lastYear)
  await tab('Favorites').click()
  await expect.poll(() => events.getFavorite(eventId)?.name).not.toBe('Jazz')
  await expect.element(isOver).not.toBeInTheDocument()
})

test('a kept event that the service no longer knows says so, in the list and on its page', async () => {
  const { events } = getVerticalsConfig()
  const gone = readEvent({ eventId: 9001, name: 'Soup at the hut', description: 'Bring a spoon' })
  events.toggleFavorite(gone)
  onTestFinished(() => events.toggleFavorite(gone))
  await open()
  await tab('Favorites').click()
  const notice = page.getByText('The event is no longer listed.')
  await expect.element(notice).toBeVisible()
  await button('Soup at the hut').click()
  // Two notices are expected because the list of favorites stays mounted beneath the page of the
  // event: one belongs to the list, the other to the page.
  await expect.poll(() => notice.elements().length).toBe(2)
  await expect.element(page.getByText('Bring a spoon')).toBeVisible()
})

test('who comes back on another day gets the events of that day, and without a network keeps those he has', async () => {
  await open()
  await tab('Search').click()
  await button('Search').click()
  await expect.poll(() => listRequests().at(-1)).toMatchObject({ startDate: dayText() })
  const event = button(/^Market day/)
  await expect.element(event).toBeVisible()
  const later = new Date(Date.now() + 3 * 86_400_000)
  // Only `Date` is faked. With the timers faked as well, the polling of the expectations and the
  // waits of the app would stand still. The clock jumps three days, so a list asked for on the
  // 10th is asked for again on the 13th.
  vi.useFakeTimers({ toFake: ['Date'], now: later })
  onTestFinished(() => void vi.useRealTimers())
  // Just one request fails, the next one, which is sent when the app returns to the foreground.
  // The event from the earlier answer has to stay visible in spite of it.
  get.mockRejectedValueOnce(new Error('There is no network'))
  EventRegister.emit('ON_STATE_CHANGE_GOING_FOREGROUND', {
    currentAppState: 'background',
    nextAppState: 'active',
  })
  await expect.poll(() => listRequests().at(-1)).toMatchObject({ startDate: dayText(later) })
  await expect.element(event).toBeVisible()
  // Counted after the failed request has been seen, so that the return of the network must add
  // exactly one more.
  const asked = listRequests().length
  networkReturn.tell()
  await expect.poll(() => listRequests().length).toBe(asked + 1)
})

test('events that are shown off come when the network is back', async () => {
  get.mockRejectedValue(new Error('There is no network'))
  onTestFinished(() => void get.mockReset())
  await open()
  await expect.element(button('Something went wrong, try to change some filters')).toBeVisible()
  // The real answers have to be back before the return of the network is told, as the requests are
  // repeated upon it and would otherwise fail once more.
  get.mockReset()
  networkReturn.tell()
  await expect.element(button(/^The play goes on/)).toBeVisible()
})

test('an event that a silent line has kept back comes with the next answer', async () => {
  await open()
  await expect.element(button(/^Rowing for beginners/)).toBeVisible()
  // The failure starts after the list has come, so it hits what the page of the event asks for and
  // not the list.
  get.mockRejectedValue(new Error('no answer'))
  onTestFinished(() => void get.mockReset())
  await button(/^Rowing for beginners/).click()
  await expect.element(page.getByText('An error occurred')).toBeVisible()
  get.mockReset()
  networkReturn.tell()
  await expect.element(page.getByText('Location:')).toBeVisible()
})

test('categories that a silent line has kept back come with the next answer, and what the reader has typed stays', async () => {
  get.mockRejectedValue(new Error('no answer'))
  onTestFinished(() => void get.mockReset())
  await open()
  await tab('Search').click()
  const word = page.getByPlaceholder('Enter a keyword for search')
  // The word is typed while the categories are still missing. When they arrive,
  // `EventFilterScreen` narrows its current filters instead of starting from new ones, which is
  // why the word survives.
  await word.fill('jazz')
  get.mockReset()
  networkReturn.tell()
  await button(/^Selected Categories/).click()
  await expect.element(page.getByText('Music')).toBeVisible()
  await expect.element(word).toHaveValue('jazz')
})

/** The events that are shown off are answered once the returned function is called. */
function holdShownOff(answer = ask) {
  // The function is a placeholder until the promise hands over its `resolve`. That happens at
  // once, while the promise is being made, so the caller gets the real one.
  let send = () => {}
  const sent = new Promise<void>(resolve => {
    send = resolve
  })
  get.mockImplementation(async (...question) => {
    // The closing slash tells the two kinds apart: `/v1/events` does not contain `/v1/event/` and
    // is answered right away. Requests for single events wait for one shared promise, so a single
    // call of `send` frees them together, and later ones no longer wait.
    if (!question[0].includes('/v1/event/')) return ask(...question)
    await sent
    return answer(...question)
  })
  onTestFinished(() => void get.mockReset())
  return send
}

/**
 * Waits for a known row of the list and gives its upper edge in the window. Two readings show
 * whether what stands above the list has grown or shrunk.
 */
async function listTop() {
  const row = button(/^Rowing for beginners/)
  await expect.element(row).toBeVisible()
  return row.element().getBoundingClientRect().top
}

test('events that are shown off come without pushing the list away from a finger', async () => {
  const send = holdShownOff()
  await open()
  const before = await listTop()
  send()
  // The list has all four, and three at a time stand above it.
  const shownOff = page.getByRole('button', { name: /^(The orchestra|The play|A reading|Forty fiddles)/ })
  // The second reading makes sense only once all seven buttons are there. Taken earlier, it would
  // equal the first simply because nothing had been drawn yet.
  await expect.poll(() => shownOff.elements().length).toBe(7)
  expect(await listTop()).toBe(before)
})

test('events that are shown off leave no empty place when a service out of order has none', async () => {
  const send = holdShownOff(async () => ({ data: '' }) as never)
  await open()
  const before = await listTop()
  send()
  // A smaller value means that the row has moved up, into the room that was kept for the events
  // shown off. It is polled since the room closes some time after the answer.
  await expect.poll(listTop).toBeLessThan(before)
})

test('a day whose events are all over says so', async () => {
  const over = { eventId: 1, name: 'Breakfast', instances: [{ startDateTime: '2024-03-05T07:00:00Z' }] }
  get.mockImplementation(async () => ({ data: { events: [over] } }) as never)
  onTestFinished(() => void get.mockReset())
  await open()
  await expect.element(button(/there are no elements/)).toBeVisible()
})

test('a build without an events service says so', async () => {
  vi.stubEnv('VITE_EVENTS_SERVICE', '')
  await open()
  await expect.element(page.getByText(/not available in this app$/)).toBeVisible()
})

test('another order is asked of the service, from the first page on', async () => {
  await open()
  await button('More').click()
  await button('Sort by Z-A').click()
  await expect
    .poll(() => listRequests().at(-1))
    .toMatchObject({ sortBy: '2', sortAsc: false, page: 1, includeLabels: true })
  await tab('Search').click()
  await button('Search').click()
  // The new search brings its own day and radius, yet the order chosen before must still be sent
  // with it.
  await expect
    .poll(() => listRequests().at(-1))
    .toMatchObject({ startDate: dayText(), radius: 35, sortBy: '2' })
})
