/** The news side as the root opens it, with the news of the sample paper. */
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { visits } from '../../host/animation/visits'
import { listen } from '../../host/keys/testHearing'
import { InterstitialsHelper } from '../../lib/ads/InterstitialsHelper'
import { EventRegister } from '../../lib/core/EventRegister'
import { LiveConfig } from '../../lib/core/LiveConfig'
import { getRssIndexManager, getUserSettings } from '../../lib/core/Services'
import { openPaper } from '../../lib/core/testPaper'
import { onScreenOpened } from '../../lib/navigation/testNavigator'
import type { DownloadResult } from '../../lib/news/content/downloadResults'
import { newsUpdates } from '../../lib/news/content/newsUpdates'
import { RssContentHelper } from '../../lib/news/content/RssContentHelper'
import { RssIndexConfig } from '../../lib/news/index/RssIndexConfig'
import { PushHelper } from '../../lib/push/PushHelper'
import type { PushActionName } from '../../lib/push/providers/BasePush'
import { LoginManager } from '../../lib/user/LoginManager'
import { DateUtils } from '../../lib/utils/DateUtils'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { losePatience } from '../../lib/utils/testPatience'
import { KitRoot } from '../../views/shared/KitRoot'
import { VelmoraSafeAreaProvider } from '../../views/shared/screen/SafeArea'
import { RssComponent } from './RssComponent'

/**
 * Stands on the front page of the sample paper, so the tests take its being visible as the sign
 * that the front page is in view.
 */
const BRIDGE = 'The bridge that would not come down'

beforeEach(() => {
  // This state belongs to the module and outlives a test. Some tests set the last list to Saved,
  // and without the reset the next one would open there as well.
  LiveConfig.init()
  LiveConfig.resetLastRssCategory()
})
// The spies sit on objects that all tests share, such as RssContentHelper. One left in place would
// go on answering in the next test.
afterEach(() => vi.restoreAllMocks())

/**
 * Stands in for the root's navigator: in focus from the start, with no change of focus to tell.
 * addListener has to return a function, the one that would end the listening.
 */
const navigation = { isFocused: () => true, addListener: () => () => {}, dispatch() {} }

/**
 * Paper, index and settings must be ready before the drawing, because the side asks the index for
 * its refresh time as soon as it is mounted. Spies that are to affect the opening have to be set
 * before this is called.
 */
async function open(pSetup = 'sample') {
  // Lists and choices are as wide as the device.
  DeviceUtils.screenDimensions = { width: 412, height: 800, isPortrait: true }
  DeviceUtils.setSafeAreaFromScreenDimensions()
  await openPaper(inject('paper'), pSetup)
  await getRssIndexManager().init()
  await getUserSettings().init()
  getUserSettings().tutorialAlreadyShowTrue()
  // The box is 800 high, like the device set above, so that what is laid out and what is measured
  // agree.
  return render(
    <View style={{ height: 800 }}>
      <KitRoot>
        <VelmoraSafeAreaProvider>
          <RssComponent navigation={navigation} />
        </VelmoraSafeAreaProvider>
      </KitRoot>
    </View>,
  )
}

/**
 * A string matches part of a name here, and several screens can be in the document at once, hence
 * the first match. Headings are matched exactly, so that a longer title with the same word in it
 * doesn't count.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name }).first()
const heading = (name: string) => page.getByRole('heading', { name, exact: true })

test('the menu leads from list to list; Back closes it, goes home, and then leaves the news', async () => {
  // Collects the screens opened through the navigation. It has to stay empty until the last Back,
  // which is the one that leaves the news.
  const ends: string[] = []
  onScreenOpened(name => ends.push(name))
  LiveConfig.setStartUpNavigator('FolivoxNavigator')
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()

  await button('Categories').click()
  await button('Clips').click()
  await expect.element(heading('Clips')).toBeVisible()
  await button('Categories').click()
  // Escape must not come before the menu is open: it would then go to the list below and lead home
  // instead of closing the menu.
  await expect.poll(LiveConfig.isDrawerOpen).toBe(true)
  await userEvent.keyboard('{Escape}')
  await expect.poll(LiveConfig.isDrawerOpen).toBe(false)
  await expect.element(heading('Clips')).toBeVisible()

  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  // Two steps back have been made within the news: the first closed the menu over Clips, the
  // second went from Clips to the front page. Neither may have left the side.
  expect(ends).toEqual([])
  await userEvent.keyboard('{Escape}')
  await expect.poll(() => ends).toEqual(['FolivoxNavigator'])
})

test('who doesn’t see what the menu opens hears it, and is back at the menu’s button when that closes', async () => {
  const heard = listen()
  await open()
  // Waits for the first announcement before anything is pressed, so that the order of the two can
  // be told for certain.
  await expect.poll(() => heard).toEqual(['Front page'])
  await button('Categories').click()
  await button('Clips').click()
  await expect.poll(() => heard).toEqual(['Front page', 'Clips'])
  for (const name of ['Settings', 'Jobs']) {
    // Empties the very array that the listener fills. A new array would no longer receive
    // anything.
    heard.length = 0
    await button('Categories').click()
    await button(name).click()
    await expect.poll(() => heard).toEqual([name])
    await button('Back').click()
    await expect.element(button('Categories')).toHaveFocus()
    // Looked at only after the focus is back: the return itself must add no announcement, so the
    // one name is still all that was heard.
    expect(heard).toEqual([name])
  }
})

test('who reads a list stays there when the menu changes, and is led home when the list has gone', async () => {
  await open()
  await button('Categories').click()
  await button('Clips').click()
  await expect.element(heading('Clips')).toBeVisible()

  const index = getRssIndexManager().getIndex()
  const menu = index.json.Index as { displayName: string }[]
  // Fills the same index anew and tells the side of it. The side shows a hint and hands it the
  // redrawing as a callback, so closing the hint is part of the change.
  const change = async (entries: object[]) => {
    await index.init({ ...index.json, Index: entries })
    EventRegister.emit('CONFIG_FORCE_UPDATE', { message: 'There is a new menu' })
    await button('Close').click()
  }
  const elections = { displayName: 'Elections', type: 'section', elements: [] }
  // The new entry goes in front, so every older one moves down a place: a list at position 3 is
  // now at 4. A reader's place kept by position would show the wrong list.
  await change([elections, ...menu])
  await button('Categories').click()
  await expect.element(page.getByText('Elections')).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.element(heading('Clips')).toBeVisible()

  // Starts from the menu as it was first read, so Elections goes together with Clips. The list
  // being read no longer exists, and the front page takes its place.
  await change(menu.filter(({ displayName }) => displayName !== 'Clips'))
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
})

test('what an empty list says stands in the middle of what title and footer leave free', async () => {
  await open()
  await button('Categories').click()
  await button('Saved').click()
  const message = page.getByText('there are no favorites')
  await expect.element(message).toBeVisible()
  const boxOf = (place: { element(): Element }) => place.element().getBoundingClientRect()
  // With a title that ends at 100 and a footer that starts at 700, the free middle is 400. A
  // message from 385 to 425 has its middle at 405, which is 5 off and within the 10 allowed.
  const middle = ({ top, bottom }: { top: number; bottom: number }) => (top + bottom) / 2
  // A function and not a value, so that each round of the poll measures the title and the footer
  // again while the layout settles.
  const free = () => ({
    top: boxOf(heading('Saved')).bottom,
    bottom: boxOf(page.getByRole('button', { name: 'The printed paper' }).last()).top,
  })
  await expect.poll(() => Math.abs(middle(boxOf(message)) - middle(free()))).toBeLessThan(10)
})

test('whoever comes back to a section of tabs has the advertisements of the one in view', async () => {
  const shown: (string | undefined)[] = []
  const listener = EventRegister.on('RSS_ACTIVE_SCREEN', ({ item }) => shown.push(item?.displayName))
  await open()
  // Each section is visited twice, as only the second visit is a return. Waiting for Saved in
  // between makes sure that the Football seen afterwards is a new announcement and not the old
  // one.
  for (const name of ['Sport', 'Saved', 'Sport', 'Saved']) {
    await button('Categories').click()
    await button(name).click()
    await expect.poll(() => shown.at(-1)).toBe(name === 'Sport' ? 'Football' : name)
  }
  // A listener is no spy: restoring the mocks leaves it in place, and it would go on collecting
  // during later tests.
  EventRegister.rm(listener)
})

test.each([false, true])(
  'what plays in a list plays on when a tablet is turned; from right to left: %s',
  async isRtl => {
    vi.spyOn(PlatformUtils, 'isTablet').mockReturnValue(true)
    vi.spyOn(PlatformUtils, 'isRTL').mockReturnValue(isRtl)
    await open()
    await expect.element(page.getByText(BRIDGE)).toBeVisible()
    // A frame loads anew when it is taken out of the document and put back, even if it ends up in
    // the same place. That makes its load count a witness for whether the list was moved or built
    // again.
    const film = document.createElement('iframe')
    film.onload = vi.fn()
    let list = page.getByText(BRIDGE).element()
    // Climbs from the headline to the element that scrolls. At the top of the document there is no
    // parent left, and the test fails there instead of looping on.
    while (getComputedStyle(list).overflowY !== 'auto') list = list.parentElement ?? expect.fail()
    list.after(film)
    // An empty frame loads during the insertion itself, so the count is already one before the
    // device is turned.
    expect(film.onload).toHaveBeenCalledOnce()
    DeviceUtils.screenDimensions = { width: 800, height: 412, isPortrait: false }
    EventRegister.emit('ON_SAFE_AREA_CHANGE')
    // The button of the menu disappears in the wide layout, which shows that the turn has been
    // drawn. Without this wait the checks below could pass before anything had happened.
    await expect.element(button('Categories')).not.toBeInTheDocument()
    await pause(100)
    // Being connected shows that the frame wasn't thrown away, and the single load shows that it
    // wasn't taken out and put back meanwhile.
    expect(film.isConnected).toBe(true)
    expect(film.onload).toHaveBeenCalledOnce()
  },
)

/** The reader has pressed a notice; tells whether a list has taken it up. */
function pressNotice(value = '', action: PushActionName = 'openArticle') {
  // The three spies share this one variable. Until clearPush is called, each question gets the
  // same notice, so one that can't be taken up yet is still there for the next update.
  let push: ReturnType<typeof PushHelper.getPush> = { action, value }
  vi.spyOn(PushHelper, 'isTherePush').mockImplementation(() => push !== undefined)
  vi.spyOn(PushHelper, 'getPush').mockImplementation(() => push)
  vi.spyOn(PushHelper, 'clearPush').mockImplementation(() => {
    push = undefined
  })
  return () => push === undefined
}

async function bridgeStory() {
  // The search may find more than the one story, so the exact title decides. Used in place of
  // getArticleByFeedId it ignores the id: the tests get this story whatever number the notice
  // carries.
  const stories = await RssContentHelper.getArticlesBySearch('bridge')
  return stories.filter(({ title }) => title === BRIDGE)
}

test('a notification opens its text as soon as the news are there, on whatever list they open', async () => {
  LiveConfig.setLastRssCategory('Saved')
  const isTakenUp = pressNotice()
  vi.spyOn(RssContentHelper, 'getArticleByFeedId').mockImplementation(bridgeStory)
  await open()
  await expect.poll(isTakenUp).toBe(true)
  await expect.element(button('Back')).toBeVisible()
})

test('a notification waits while its story can’t be had, and while another one is read', async () => {
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  // The opening brings an update of its own. It has to be over before the notice is pressed, or it
  // could meet the notice before the answers below are set.
  await expect.poll(newsUpdates.isDue).toBe(false)
  const isTakenUp = pressNotice('9001')
  const byId = vi.spyOn(RssContentHelper, 'getArticleByFeedId').mockResolvedValue([])
  const download = vi.spyOn(RssContentHelper, 'download')
  download.mockResolvedValue({ error: 'No line', code: -1, priority: 1 })
  EventRegister.emit('TRIGGER_RSS_DB_UPDATE')
  // That the notice is still there means something only once its story has been asked for in vain.
  await expect.poll(() => byId.mock.calls.length).toBeGreaterThan(0)
  await expect.element(page.getByText('No line')).toBeVisible()
  expect(isTakenUp()).toBe(false)

  // The server is back, and the reader in an article.
  let answer = () => {}
  // The function given to a Promise runs at once, so answer is the real resolve long before it is
  // called.
  const answered = new Promise<void>(resolve => {
    answer = resolve
  })
  // Every download from here on hangs on the same promise. The update is thus still under way when
  // the article is opened, and it ends only when the test says so.
  download.mockImplementation(() => answered.then(() => ({ code: 1, priority: 3 })))
  byId.mockImplementation(bridgeStory)
  EventRegister.emit('TRIGGER_RSS_DB_UPDATE')
  await button(/One old wheel/).click()
  await expect.element(button('Back')).toBeVisible()
  answer()
  // Nothing is expected to happen here, so there is nothing to poll for. The pause gives an
  // untimely opening the time to show itself.
  await pause(500)
  expect(isTakenUp()).toBe(false)
  await button('Back').click()
  await expect.poll(isTakenUp).toBe(true)
  await expect.element(heading(BRIDGE).first()).toBeVisible()
})

/** Until the end of the test: else whoever asks after it would wait, too. */
function fallSilent() {
  // The hook can be registered only while a test is running, so this has to be called from within
  // one.
  const silence = new Promise<DownloadResult>(resolve =>
    onTestFinished(() => resolve({ error: 'No line', code: -1, priority: 1 })),
  )
  vi.spyOn(RssContentHelper, 'download').mockReturnValue(silence)
}

test('a notification for a section opens it at once, though the server is silent', async () => {
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  const isTakenUp = pressNotice('Sailing', 'openCategory')
  // The server must fall silent before the update is started, or the update could still get a real
  // answer.
  fallSilent()
  newsUpdates.fallDue()
  await expect.element(page.getByRole('tab', { name: 'Sailing', selected: true })).toBeVisible()
  await expect.element(page.getByText('What goes past in a day')).toBeVisible()
  expect(isTakenUp()).toBe(true)
})

test('a notification opens a story that is on the device, though the server is silent', async () => {
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  await expect.poll(newsUpdates.isDue).toBe(false)
  losePatience()
  fallSilent()
  vi.spyOn(RssContentHelper, 'getArticleByFeedId').mockImplementation(bridgeStory)
  const isTakenUp = pressNotice('1001')
  newsUpdates.fallDue()
  // Gets more time than a poll has by default, since the story is opened only after the wait for
  // the server has been given up.
  await expect.poll(isTakenUp, { timeout: 5000 }).toBe(true)
  await expect.element(button('Back')).toBeVisible()
})

test('who waits for the story of a notification is told so, as long as the server is silent', async () => {
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  await expect.poll(newsUpdates.isDue).toBe(false)
  losePatience()
  fallSilent()
  // Here the device doesn't have the story either, so neither the server nor the store can end the
  // wait.
  vi.spyOn(RssContentHelper, 'getArticleByFeedId').mockResolvedValue([])
  pressNotice('9001')
  newsUpdates.fallDue()
  await expect.element(page.getByText('Downloading new articles...')).toBeVisible()
})

test('an update leaves the results of a search in view', async () => {
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  await button('Search').click()
  const field = page.getByRole('textbox')
  await field.fill('would not come down')
  await userEvent.keyboard('{Enter}')
  const result = page.getByText(BRIDGE).last()
  await expect.element(result).toBeVisible()
  // Holds on to the element itself. A locator would look again and be content with a result that
  // had been removed and drawn anew.
  const shown = result.element()
  // Set after the reader's own search, so only the update's search is counted. It never ends,
  // which keeps the screen in the state between the old results and the new ones.
  const search = vi.spyOn(RssContentHelper, 'getArticlesBySearch').mockReturnValue(new Promise(() => {}))
  EventRegister.emit('TRIGGER_RSS_DB_UPDATE')
  await expect.poll(() => search.mock.calls.length).toBe(1)
  await pause(300)
  expect(shown.checkVisibility()).toBe(true)
  // A progress bar may be in the document without being seen, so only visible ones count.
  expect(
    page
      .getByRole('progressbar')
      .elements()
      .filter(one => one.checkVisibility()),
  ).toEqual([])
})

test('only the reader closes the choice of his sections, and one that the paper has dropped counts no more', async () => {
  // Paper and settings are opened ahead of open(), which does so again, because the choice of
  // sections has to be stored before the side is drawn.
  await openPaper(inject('paper'), 'sample')
  await getUserSettings().init()
  getUserSettings().addSelectedMyHomeCategory('Gardening')
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  await button('Categories').click()
  await button('My Home').click()
  // It waits for the pictures of the sections.
  await expect.element(page.getByText(/Pick your favorite/)).toBeVisible()
  await page.getByRole('checkbox', { name: 'Football' }).click()
  const close = button('Go to news')
  await expect.element(close).toBeVisible()
  // Two sections are chosen by now, Gardening from the store and Football by hand, but the paper
  // has no Gardening, so the count is 1. The anchor keeps a number such as 11 from matching.
  await expect.element(page.getByText(/^1 category selected/)).toBeVisible()

  const download = vi.spyOn(RssContentHelper, 'download')
  EventRegister.emit('TRIGGER_RSS_DB_UPDATE')
  // The spy lets the real download through. Its result counts as incomplete until the promise
  // settles, so this waits for exactly one finished update.
  await expect.poll(() => download.mock.settledResults.map(({ type }) => type)).toEqual(['fulfilled'])
  await pause(500)
  await expect.element(close).toBeVisible()
  await close.click()
  await expect.element(heading('My Home')).toBeVisible()
  await expect.element(close).not.toBeInTheDocument()
})

test('at a start after a pause and on a return the next day what is new comes first, unless the server is silent', async () => {
  const evening = await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  await expect.poll(newsUpdates.isDue).toBe(false)
  await evening.unmount()
  LiveConfig.init()
  // Nine hours are 32,400,000 ms. The time is set after the first side is gone and its update is
  // over, so that neither can write over it.
  await getUserSettings().set('newsAskedAt', Date.now() - 9 * 3_600_000)
  losePatience()
  const silence = new Promise<DownloadResult>(resolve =>
    onTestFinished(() => resolve({ error: 'No line', code: -1, priority: 1 })),
  )
  const download = vi.spyOn(RssContentHelper, 'download').mockReturnValue(silence)
  await open()
  await expect.poll(() => download.mock.calls.length).toBe(1)
  await pause(500)
  // Half a second after the start the stored news are still held back for the new ones. The next
  // line then waits until they are shown after all, with the server as silent as before.
  await expect.element(page.getByText(BRIDGE)).not.toBeInTheDocument()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  // A return on the same day: the news must stay in view. Only the changed date below makes the
  // next return hold them back again.
  visits.begin()
  await pause(300)
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  vi.spyOn(DateUtils, 'getTodayString').mockReturnValue('the next day')
  visits.begin()
  await expect.element(page.getByText(BRIDGE)).not.toBeInTheDocument()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
})

test('stored news can be read while a silent server is asked for the login', async () => {
  // This promise never settles. The side starts the login check without waiting for it and goes
  // straight on to the database.
  vi.spyOn(LoginManager, 'checkAllowedIP').mockReturnValue(new Promise(() => {}))
  const greet = vi.spyOn(InterstitialsHelper, 'getPrestitial')
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  // The side asks for the notice after a drawing, but leaves out the one that merely brings in its
  // own screens. Hence a single call for one opening.
  expect(greet).toHaveBeenCalledOnce()
})

test('Back leads home from the list on which the news have opened', async () => {
  LiveConfig.setLastRssCategory('Saved')
  await open()
  await expect.element(heading('Saved')).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
})

test('a search that finds nothing says so, is still there later, and is no place to begin at', async () => {
  await open()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  await button('Search').click()
  const field = page.getByRole('textbox')
  await expect.element(field).toHaveFocus()
  // Listening starts only after the field has the focus, so what is said while the search opens
  // isn't counted.
  const heard = listen()
  await field.fill('zeppelin')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('No article found with zeppelin')).toBeVisible()
  await expect.poll(() => heard).toEqual(['No article found with zeppelin'])
  // The search was the last thing opened, yet the list remembered for the next start is still the
  // one before it.
  expect(LiveConfig.getLastRssCategory()).toBe('News')
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  await button('Search').click()
  await expect.element(field).toHaveValue('zeppelin')
})

test('without any news the list says so, and a press asks for them again', async () => {
  await RssContentHelper.deleteDatabase()
  const download = vi.spyOn(RssContentHelper, 'download')
  download.mockResolvedValue({ error: 'No line', code: -1, priority: 1 })
  await open()
  const message = button(/Could not connect/)
  await expect.element(message).toBeVisible()
  // The real download has to be back before the press, as the press is what asks for the news
  // again.
  download.mockRestore()
  await message.click()
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
})

test('a failed update counts as none: the next one still fetches the news of the new layout', async () => {
  const download = vi.spyOn(RssContentHelper, 'download')
  await open()
  // The opening has an update of its own.
  await expect.poll(() => download.mock.settledResults.map(({ type }) => type)).toEqual(['fulfilled'])
  await expect.element(page.getByText(BRIDGE)).toBeVisible()
  const settings = getUserSettings()
  // Set only after the opening's update is over, so that the failing update is the one that meets
  // it.
  settings.appSubLayoutChanged = true
  download.mockResolvedValueOnce({ error: 'No line', code: -1, priority: 1 })
  EventRegister.emit('TRIGGER_RSS_DB_UPDATE')
  // The message shows that the failure has been dealt with. Before that the flag would still be
  // set in any case.
  await expect.element(page.getByText('No line')).toBeVisible()
  expect(settings.appSubLayoutChanged).toBe(true)
})

test('without a menu the reader can ask for it again', async () => {
  const opened: string[] = []
  onScreenOpened(name => opened.push(name))
  // An index that was never filled has no menu. The spy has to be in place before the side is
  // drawn, and gone before the press that asks again.
  const index = vi.spyOn(getRssIndexManager(), 'getIndex').mockImplementation(() => new RssIndexConfig())
  await open()
  const message = button(/Error during update/)
  await expect.element(message).toBeVisible()
  index.mockRestore()
  await message.click()
  await expect.poll(() => opened).toEqual(['RssNavigator'])
})

test('a menu that comes late brings the front page', async () => {
  const opened: string[] = []
  onScreenOpened(name => opened.push(name))
  const index = vi.spyOn(getRssIndexManager(), 'getIndex').mockImplementation(() => new RssIndexConfig())
  await open()
  await expect.element(button(/Error during update/)).toBeVisible()
  index.mockRestore()
  // Whatever draws the screens again before the menu is told of.
  EventRegister.emit('CONFIG_FORCE_UPDATE', { message: 'There is a new menu' })
  await button('Close').click()
  await expect.poll(() => opened).toEqual(['RssNavigator'])
  // The event makes the side draw once more, now that the front page has already been opened. It
  // must not be opened a second time.
  EventRegister.emit('RSS_MENU_HAS_COME')
  expect(opened).toEqual(['RssNavigator'])
})
