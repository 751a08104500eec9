/** What other sites have in the paper's articles: players, posts, advertisements. */
import type { Frame, Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { PHONE, ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

const PATIENTLY = { timeout: 120_000 }

const STORY = 'Five questions about the bridge, and who can answer them'

test('players, posts and advertisements work in an article, which stays where it is', PATIENTLY, async () => {
  const device = await ReaderDevice.start()
  await device.changePaper('news-only')
  const page = await device.open()
  const tile = page.getByRole('button', { name: STORY })
  await page.getByRole('button', { name: 'The bridge that would not come down' }).waitFor({ timeout: 45_000 })
  await bringIntoView(page, tile)
  await tile.tap()

  const text = page.frameLocator(`iframe[title="${STORY}"]`)
  // It refuses to play without a storage, and where nobody says who shows it.
  const player = text.frameLocator('iframe[title="The ferryman’s last trip"]')
  await player.locator('video[src]').waitFor({ state: 'attached' })
  const post = text.locator('iframe[title="A post"]')
  await expect.poll(async () => (await post.boundingBox())?.height).toBeGreaterThan(100)
  await opensOutside(page, post.contentFrame().getByText('Follow her'))
  await opensOutside(page, text.locator('#advert').frameLocator('iframe').getByText('Sandoe’s Tea'))
  const vote = text.getByRole('button', { name: 'Yes' })
  await bringIntoView(page, vote)
  await vote.tap()
  await text.frameLocator('iframe[name="votes"]').getByText('readers say the same').waitFor()
  // The service draws it in a frame of its own, which shows another one.
  const banner = page.locator('iframe[src*="/ads/slot.html"]').last().contentFrame().frameLocator('iframe')
  await opensOutside(page, banner.frameLocator('iframe').getByText('Tamm’s Bicycles'))
  await text.getByText('What does it weigh').waitFor()
})

test(
  'Back leads out of an article, however often an advertisement there has turned its pictures',
  PATIENTLY,
  async () => {
    const device = await ReaderDevice.start()
    await device.changePaper('news-only restless-ads')
    // So many turns would take minutes over a slower one.
    device.line.become('near')
    const page = await device.open()
    const tile = page.getByRole('button', { name: STORY })
    await page
      .getByRole('button', { name: 'The bridge that would not come down' })
      .waitFor({ timeout: 45_000 })
    await bringIntoView(page, tile)
    await tile.tap()
    const story = page.locator(`iframe[title="${STORY}"]`)
    await story.waitFor()
    // The browser has dropped the app's own steps by then.
    await expect.poll(() => page.evaluate(() => navigation.currentEntry?.index), { timeout: 60_000 }).toBe(0)
    await page.getByRole('button', { name: 'Back', exact: true }).tap()
    await story.waitFor({ state: 'detached' })
  },
)

test('a notice within a printed article leads out of the app, and stays', PATIENTLY, async () => {
  const device = await ReaderDevice.start()
  await device.changePaper('ads')
  // At the first start nobody waits longer than a second for the paper's notices.
  device.line.become('wifi')
  const page = await device.open()
  await readerIsOpen(page)
  // The first notice comes over the page.
  await page.getByRole('button', { name: 'Close' }).click({ timeout: 30_000 })
  const { width = 0, height = 0 } = page.viewportSize() ?? {}
  await page.touchscreen.tap(width / 2, height / 2)
  const notices = () => page.frames().filter(frame => frame.name() === 'advertisement')
  let link: Locator | undefined
  await expect
    .poll(
      async () => {
        // The articles beside this one have some, too.
        for (const notice of notices()) {
          const candidate = notice.getByRole('link')
          // It comes when it is seen.
          const left = (await candidate.count()) ? ((await candidate.boundingBox())?.x ?? -1) : -1
          if (left >= 0 && left < width) link = candidate
        }
        return link
      },
      { timeout: 30_000 },
    )
    .toBeDefined()
  await opensOutside(page, link as Locator)
})

test('texts can’t show the app’s files in frames, but for the two pages that are made for it', async () => {
  const device = await ReaderDevice.start()
  const page = await device.open()
  const script = await page.locator('script[src*="/assets/"]').first().getAttribute('src')
  const isShown = async (path: string) => (await framedInText(page, path)).url().endsWith(path)
  for (const path of ['/document.html', '/player.html']) expect(await isShown(path)).toBe(true)
  for (const path of ['/closed.html', script ?? '']) expect(await isShown(path)).toBe(false)
})

test('the app doesn’t run in a frame within one of its own pages, whose scripts could then reach it', async () => {
  const device = await ReaderDevice.start()
  await device.allowFrames()
  const page = await device.open()
  await page.locator('#root > *').first().waitFor({ timeout: 45_000 })
  const framed = await framedInText(page, '/')
  expect(framed.url()).toBe(`${device.paper.origin}/`)
  await page.waitForTimeout(TIME_TO_START)
  expect(await framed.locator('#root > *').count()).toBe(0)
})

/** What comes when a text asks for a file of the app. */
async function framedInText(page: Page, path: string): Promise<Frame> {
  await page.evaluate(path => {
    document.querySelector('#text')?.remove()
    const frame = document.body.appendChild(document.createElement('iframe'))
    frame.id = 'text'
    // The service worker isn't asked.
    frame.src = `data:text/html,<iframe src="${location.origin}${path}"></iframe>`
  }, path)
  const inner = () => page.frames().find(frame => frame.parentFrame()?.parentFrame())
  await expect.poll(() => inner()?.url()).toMatch(/^(http|chrome-error):/)
  const frame = inner() as Frame
  await frame.waitForLoadState()
  return frame
}

test('a text comes by itself though the server fails at first, and nothing is on the device', async () => {
  const device = await ReaderDevice.start({ ...PHONE, serviceWorkers: 'block' })
  await device.changePaper('news-only')
  const page = await device.open('about:blank')
  let isBusy = true
  await page.route('**/document.html*', route =>
    isBusy ? route.fulfill({ status: 503, body: 'Too many readers' }) : route.continue(),
  )
  await page.goto(device.paper.origin)
  await page.getByRole('button', { name: 'The bridge that would not come down' }).tap({ timeout: 45_000 })
  // What the server says is no text of the paper.
  const frame = page.locator('iframe').first()
  const visibility = () => frame.evaluate(element => getComputedStyle(element).visibility)
  await expect.poll(visibility).toBe('hidden')
  isBusy = false
  const text = page.frameLocator('iframe[title="The bridge that would not come down"]')
  await text.getByText('Port Ellory has learned to row').waitFor()
  await expect.poll(visibility).toBe('visible')
})

/** Milliseconds. */
const TIME_TO_START = 3000

/** A tap on it leads to the advertiser, in a window of the browser. */
async function opensOutside(page: Page, link: Locator): Promise<void> {
  await bringIntoView(page, link)
  const opened = page.context().waitForEvent('page')
  const box = await link.boundingBox()
  await page.touchscreen.tap((box?.x ?? 0) + 5, (box?.y ?? 0) + 5)
  const shop = await opened
  await shop.getByText('Open for business').waitFor()
  await shop.close()
  await page.bringToFront()
  expect(await link.isVisible()).toBe(true)
}

async function bringIntoView(page: Page, element: Locator): Promise<void> {
  const { height = 0 } = page.viewportSize() ?? {}
  // In the margin: Chromium can hold a wheel that turns on and on in a frame that has nothing to scroll.
  await page.mouse.move(8, height / 2)
  await expect
    .poll(
      async () => {
        const top = (await element.count()) ? ((await element.boundingBox())?.y ?? height) : height
        if (top > 100 && top < height * 0.8) return true
        await page.mouse.wheel(0, top < 100 ? -150 : Math.min(top - 150, height * 0.6))
        return false
      },
      { timeout: 60_000, interval: 200 },
    )
    .toBe(true)
}
