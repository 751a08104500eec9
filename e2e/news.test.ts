/** The news, with the reader's fingers and with his keys. */
import axe from 'axe-core'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appIsKept, PHONE, ReaderDevice } from './ReaderDevice.ts'

const { width, height } = PHONE.viewport
const MIDDLE = { x: width / 2, y: height / 2 }

/**
 * FIRST_STORY stands further down the module, which works because tests call this after the whole
 * module has run. Waiting for the first tile lets callers tap or swipe at once.
 */
async function openNews(): Promise<Page> {
  const device = await ReaderDevice.start()
  await device.changePaper('news-only')
  const page = await device.open()
  await page.getByRole('button', { name: FIRST_STORY }).waitFor({ timeout: 45_000 })
  return page
}

const FIRST_STORY = 'The bridge that would not come down'
const NEWS_FLASH = 'Ferry back in service'
/**
 * Ten hours in milliseconds: 10 * 3,600,000 = 36,000,000.
 */
const NIGHT = 10 * 3_600_000
/** Else each switch would count as a new setting, which the app announces over the screen. */
const SETTLED = 'news-only pSetupTime=1704412800 rssConfigFileTimestamp=1704412800'

test('after one visit the news can be read without a network', async () => {
  const device = await ReaderDevice.start()
  await device.changePaper('news-only')
  // The app must be kept before the browser closes and the server stops, or the second start would
  // have nothing to draw from.
  await appIsKept(await device.open())
  await device.closeBrowser()
  await device.stopServer()
  await device.openBrowser()
  const page = await device.open()
  await page.getByRole('button', { name: FIRST_STORY }).tap({ timeout: 45_000 })
  // The article's text lives in a frame of its own, found by the story's title, so locators of the
  // page itself don't reach into it.
  const text = page.frameLocator(`iframe[title="${FIRST_STORY}"]`)
  await text.getByText('Port Ellory has learned to row').first().waitFor()
})

test('a new story moves no tile away from a finger: it comes once the reader scrolls', async () => {
  const device = await ReaderDevice.start()
  await device.changePaper(SETTLED)
  const page = await device.open()
  const tile = page.getByRole('button', { name: 'One old wheel' })
  await tile.waitFor({ timeout: 45_000 })
  // SETTLED goes along unchanged, so that the flash is the one difference between the two states
  // of the paper.
  await device.changePaper(`${SETTLED} news-flash`)
  await page.reload()
  await tile.waitFor({ timeout: 45_000 })
  // Without a box this gives undefined, which differs from the number taken before, so a tile that
  // vanished fails the comparison as well.
  const top = async () => (await tile.boundingBox())?.y
  const before = await top()
  await page.getByText('1 new article is available').waitFor({ timeout: 45_000 })
  // The notice alone doesn't prove that the list stays put: a tile that moves late would do so
  // within this time.
  await page.waitForTimeout(MOTION)
  expect(await top()).toBe(before)
  const flash = page.getByRole('button', { name: NEWS_FLASH })
  // count() doesn't wait, so this tells that the new story is absent now, before the swipe.
  expect(await flash.count()).toBe(0)
  // The finger goes up by 60 pixels, which scrolls the list down a little and is enough to let the
  // new story in.
  await swipe(page, MIDDLE, { ...MIDDLE, y: MIDDLE.y - 60 })
  await flash.waitFor()
})

test('after a night the news open on what is new', async () => {
  const device = await ReaderDevice.start()
  await device.changePaper('news-only')
  const evening = await device.open()
  await evening.getByRole('button', { name: 'One old wheel' }).waitFor({ timeout: 45_000 })
  await evening.close()
  await device.changePaper('news-only news-flash')
  // An empty page first: the clock has to be changed before the app's own scripts ask for the
  // time.
  const morning = await device.open('about:blank')
  await morning.clock.setSystemTime(Date.now() + NIGHT)
  await morning.goto(device.paper.origin)
  await morning.getByRole('button', { name: NEWS_FLASH }).waitFor({ timeout: 45_000 })
})

// The tile is first brought into view and opened, then the screen is turned while the article
// covers the list. Escape has to find the tile by what it is, as its old scroll position means
// nothing at another width.
test('Back leads from an article to its tile, though the device was turned meanwhile', async () => {
  const page = await openNews()
  const tile = page.getByRole('button', { name: 'The village that counted itself' })
  await expect
    .poll(async () => {
      // A finger can throw the list beyond it.
      if (await tile.count()) await tile.scrollIntoViewIfNeeded()
      else await swipe(page, { x: MIDDLE.x, y: height * 0.8 }, { x: MIDDLE.x, y: height * 0.3 })
      return isInView(page, tile)
    }, SLOWLY)
    .toBe(true)
  await tile.tap()
  await page.getByRole('button', { name: 'Back', exact: true }).waitFor()
  // Width and height change places. isInView asks for the viewport anew, so it measures against
  // the turned screen and later against the upright one.
  await page.setViewportSize({ width: height, height: width })
  await page.keyboard.press('Escape')
  await expect.poll(() => isInView(page, tile), SLOWLY).toBe(true)
  await page.setViewportSize({ width, height })
  await expect.poll(() => isInView(page, tile), SLOWLY).toBe(true)
})

test('the menu comes in from the side under a finger; closed, keys pass it by', async () => {
  const page = await openNews()
  const entry = page.getByRole('button', { name: 'Clips', exact: true })
  // No box counts as closed, since -1 is not above 0, and so does an entry that begins at or
  // beyond the left edge.
  const isOpen = async () => ((await entry.boundingBox())?.x ?? -1) > 0
  expect(await isOpen()).toBe(false)
  // The finger starts 20 pixels from the left edge, where the menu comes from; the way back, from
  // 200 to 10, starts on the open menu.
  await swipe(page, { x: 20, y: MIDDLE.y }, { x: 300, y: MIDDLE.y })
  await expect.poll(isOpen, SLOWLY).toBe(true)
  await swipe(page, { x: 200, y: MIDDLE.y }, { x: 10, y: MIDDLE.y })
  await expect.poll(isOpen, SLOWLY).toBe(false)
  // Focus that is refused leaves the active element as it was, so the name read next must not be
  // that of the entry.
  await entry.focus()
  expect(await focusedName(page)).not.toBe('Clips')

  await page.getByRole('button', { name: 'Categories' }).focus()
  await page.keyboard.press('Enter')
  await expect.poll(() => focusedName(page)).toBe('Front page')
  // Tab goes from the first entry to the next one and Enter chooses it. Its tabs appear, and focus
  // returns to the button that had opened the menu.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await page.getByRole('tab', { name: 'Sailing' }).waitFor()
  await expect.poll(() => focusedName(page)).toBe('Categories')
})

test('a finger that finds no further picture does not leave the gallery', async () => {
  const page = await openNews()
  await page.getByRole('button', { name: FIRST_STORY }).tap()
  // Tiles in the list behind it have such buttons, too.
  const story = page.getByRole('article', { name: FIRST_STORY })
  await story.getByRole('button', { name: 'Open gallery' }).tap()
  const counter = page.getByText('1 of 1')
  await counter.waitFor()
  // Of a single picture there is none before it, so this swipe to the right has nowhere to go.
  await swipe(page, { x: 60, y: MIDDLE.y }, { x: 340, y: MIDDLE.y })
  // A gallery that closes would be gone after this time; isVisible answers at once and would
  // otherwise look too early.
  await page.waitForTimeout(MOTION)
  expect(await counter.isVisible()).toBe(true)
  await page.keyboard.press('Escape')
  await counter.waitFor({ state: 'hidden' })
})

test('keys alone open an article, scroll it, and lead back to its tile', async () => {
  const page = await openNews()
  const tile = page.getByRole('button', { name: FIRST_STORY })
  await tile.focus()
  // Tab moves on to whichever control follows the first story. Its name is read from the page, so
  // the test doesn't depend on which one that is.
  await page.keyboard.press('Tab')
  const name = await focusedName(page)
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Back', exact: true }).waitFor()
  // Tiles may have headings of the same name, hence the last one in the document.
  const title = page.getByRole('heading', { name: name ?? '' }).last()
  const top = async () => (await title.boundingBox())?.y ?? 0
  const before = await top()
  await expect
    .poll(async () => {
      // A key pressed before the text can take it is lost, so it is pressed again on each try,
      // until the title stands more than 100 pixels higher.
      await page.keyboard.press('PageDown')
      return top()
    }, SLOWLY)
    .toBeLessThan(before - 100)
  await page.keyboard.press('Escape')
  await expect.poll(() => focusedName(page), SLOWLY).toBe(name)
})

test('everybody can read and use the screens of the news', { timeout: 120_000 }, async () => {
  const page = await openNews()
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().tap()
  // The order matters: each step starts on the screen that the one before has left, and "Toggle
  // layout" gives the list first and the cards at its second tap.
  const screens: Record<string, () => Promise<void>> = {
    grid: async () => {},
    list: () => press('Toggle layout'),
    cards: () => press('Toggle layout'),
    menu: () => press('Categories'),
    tabs: () => press('Sport'),
    'my home': () => press('My Home'),
    saved: () => press('Saved'),
    search: () => press('Search'),
    filters: () => press('Advance filters'),
  }
  for (const [name, open] of Object.entries(screens)) {
    await open()
    await page.waitForTimeout(MOTION)
    // A notice that is just coming or going can't be read yet, or no longer.
    await expect.poll(() => faultsOn(page), { ...SLOWLY, message: name }).toEqual([])
  }
})

/** Milliseconds in which a screen comes. */
const MOTION = 1000

async function faultsOn(page: Page): Promise<string[]> {
  // The checker goes into the page as text and stays there as a global for the next call. The
  // closing 0 makes the result a plain number that can be handed back.
  await page.evaluate(`${axe.source};0`)
  return page.evaluate(async () => {
    const { axe: checker } = globalThis as unknown as { axe: typeof axe }
    const { violations } = await checker.run(document, {
      iframes: false,
      rules: { region: { enabled: false } },
    })
    // One line for each element at fault: a rule that three elements break gives three lines, with
    // their markup cut to 200 characters.
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`))
  })
}

/**
 * A look each 300 ms for 30 seconds comes to about 100 tries.
 */
const SLOWLY = { timeout: 30_000, interval: 300 }

/**
 * This reads the aria-label and not the visible text; an element without one gives null.
 */
const focusedName = (page: Page) => page.evaluate(() => document.activeElement?.ariaLabel)

/**
 * At least 60 pixels of the tile's top part must lie inside, and its top more than 60 below the
 * upper edge. On a screen 800 high, y = 700 passes (760 < 800) and y = 750 doesn't (810). A tile
 * that isn't drawn is not in view.
 */
async function isInView(page: Page, tile: ReturnType<Page['getByRole']>): Promise<boolean> {
  const box = await tile.boundingBox()
  return !!box && box.y > 60 && box.y + 60 < (page.viewportSize()?.height ?? 0)
}

/** Milliseconds. */
const FRAME = 16

type Place = { x: number; y: number }

/**
 * Playwright's touchscreen can tap but not drag, so the touches go through Chromium's own
 * protocol. Seven moves with a pause before each take at least 112 ms, as a finger would. From x =
 * 60 to 340 the share 0.1 gives 88 and 0.5 gives 200.
 */
async function swipe(page: Page, from: Place, to: Place): Promise<void> {
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Place[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', [from])
  for (const share of [0.1, 0.2, 0.35, 0.5, 0.7, 0.85, 1]) {
    await page.waitForTimeout(FRAME)
    await touch('touchMove', [{ x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share }])
  }
  // The protocol wants an empty list here: no finger is left on the screen.
  await touch('touchEnd', [])
  await devtools.detach()
}
