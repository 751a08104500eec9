/** The paper's own pages over the printed edition, where readers log in and choose what to read. */
import type { Frame, FrameLocator, Page } from 'playwright-core'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { startSamplePaper } from '../sample-paper/server.ts'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

/**
 * Single waits here last up to 45 seconds, and a test has several of them in a row.
 */
const PATIENCE = { timeout: 120_000 }

let device: ReaderDevice

beforeEach(async () => {
  device = await ReaderDevice.start()
})

// The wrong password comes first: the page has to stay usable after a refusal, and the right one
// then opens the issue and takes the frame away. The console is listened to from before the
// typing, so that the refused password would be noticed if it were written there.
test('who is refused an issue logs in on the paper’s page, and the issue opens', PATIENCE, async () => {
  await device.changePaper('members')
  const page = await device.open()
  const written: string[] = []
  page.on('console', message => written.push(message.text()))
  const shown = inPage(page)
  await shown.getByRole('link', { name: 'Front page: The bridge' }).tap({ timeout: 45_000 })
  await shown.getByRole('heading', { name: 'For subscribers' }).waitFor()
  await shown.getByRole('link', { name: 'Log in' }).tap()
  await logIn(shown, 'mourning')
  await shown.getByText('The password is not right.').waitFor()
  await shown.getByLabel('Password').fill('morning')
  await shown.getByRole('button', { name: 'Log in' }).tap()
  await readerIsOpen(page)
  expect(await page.locator('iframe').count()).toBe(0)
  expect(written.filter(line => line.includes('mourning'))).toEqual([])
})

test(
  'a login in a window of its own comes back to the paper’s page, and the issue opens',
  PATIENCE,
  async () => {
    await device.changePaper('members')
    const page = await device.open()
    const shown = inPage(page)
    await shown.getByRole('link', { name: 'Front page: The bridge' }).tap({ timeout: 45_000 })
    await shown.getByRole('link', { name: 'Log in' }).tap()
    // Some windows hide from the page that has opened them.
    const card = shown.getByText('Use your library card')
    // With noopener, window.open gives the page nothing to hold on to. Such a window is opened and
    // closed first, and the login in the next window must still be noticed when that one closes.
    await card.evaluate(element => {
      const share = Object.assign(document.createElement('button'), { textContent: 'Share' })
      share.onclick = () => window.open('/', 'share', 'width=300,height=300,noopener')
      element.after(share)
    })
    // Here and below the wait for a window starts before the tap; started afterwards, it could
    // miss a window that opens quickly.
    const shared = page.context().waitForEvent('page')
    await shown.getByText('Share').tap()
    await (await shared).close()
    const opened = page.context().waitForEvent('page')
    await card.tap()
    const library = await opened
    // The tap on the next line makes the window close itself, so the wait for that has to stand
    // before it.
    const closed = library.waitForEvent('close')
    await library.getByText('Borrow the paper').tap()
    await closed
    await readerIsOpen(page)
  },
)

test('an invoice that comes as a file leaves the account open, whose links lead on', PATIENCE, async () => {
  await device.changePaper('members')
  // The token in the address lets the reader in without the login page that "members" would
  // otherwise show.
  const page = await device.open('/load/?token=tk-1001')
  await readerIsOpen(page)
  await page.getByRole('button', { name: 'More' }).tap()
  await page.getByText('Account', { exact: true }).tap()
  const shown = inPage(page)
  // A link that answers with a file loads no new page into the frame. The account must therefore
  // stay as it was, take the next tap, and leave no progress bar turning.
  const download = page.waitForEvent('download')
  await shown.getByText('Last invoice').tap()
  expect((await download).suggestedFilename()).toBe('invoice-march.txt')
  await shown.getByText('Devices and invoices').tap()
  await shown.getByText('Kitchen tablet').waitFor()
  await expect.poll(() => page.locator('[role=progressbar]').count()).toBe(0)
})

test('a login works in browsers that don’t tell pages who shows them, too', PATIENCE, async () => {
  await device.changePaper('members')
  // The changed script must be in place before the app loads, hence the start from an empty page.
  const page = await device.open('about:blank')
  await changeBridge(page, '= location', '= {}')
  await page.goto(device.paper.origin)
  const shown = inPage(page)
  const links = shown.getByRole('link', { name: 'Front page: The bridge' })
  // The next page comes from this one, and no longer from the app.
  await links.evaluate(
    () => {
      // The page posts a form to its own address. What comes back has this page as its referrer,
      // so the app's address can no longer be learned from there.
      const form = document.body.appendChild(document.createElement('form'))
      form.method = 'post'
      form.action = location.href
      form.submit()
    },
    undefined,
    { timeout: 45_000 },
  )
  // The poll also waits for the new page: until it has come, the old one still names the app as
  // its referrer.
  await expect.poll(() => links.evaluate(() => document.referrer)).not.toContain(device.paper.origin)
  await links.tap()
  await shown.getByRole('link', { name: 'Log in' }).tap()
  await logIn(shown)
  await readerIsOpen(page)
})

test(
  'a page on the app’s own server is the paper’s in browsers that hide its headers from it, too',
  PATIENCE,
  async () => {
    await device.changePaper('native-options members')
    const page = await device.open('about:blank')
    // The rest of the line after "isWebKit = " gives way to true, and the next "serverTiming" to a
    // name that no browser knows. What stands between them is put back by $1.
    await changeBridge(page, /isWebKit = [^\n]*(.*?)serverTiming/s, 'isWebKit = true$1hidden')
    await page.goto(device.paper.origin)
    const button = (name: string) => page.getByRole('button', { name }).first()
    await button('Harbour').waitFor({ timeout: 45_000 })
    await button('More').tap()
    await button('Account').tap()
    const shown = inPage(page)
    // The question stops the page's script until it is answered, so the one who accepts has to be
    // ready before it is asked.
    page.once('dialog', dialog => dialog.accept())
    expect(await shown.getByLabel('E-mail').evaluate(() => confirm('Remove this device?'))).toBe(true)
    await logIn(shown)
    // The page leads back to the issues.
    await button('Harbour').tap()
    await readerIsOpen(page)
  },
)

// With "fallback" the content sits in a frame within the page's frame, hence one more step
// inwards. The other case has the tabs in the page itself.
test.each(['', 'fallback'])(
  'Back closes the paper’s page however much was opened in it, and the next one is for the reader (%s)',
  PATIENCE,
  async paper => {
    await device.changePaper(paper)
    const page = await device.open()
    await readerIsOpen(page)
    await page.getByRole('button', { name: 'More' }).tap()
    await page.getByText('Help', { exact: true }).tap()
    const frame = inPage(page)
    const shown = paper ? frame.frameLocator('iframe') : frame
    // Each tab opened may add a step to the history, which Back then has to get through before the
    // page closes.
    for (const tab of ['Archive', 'Downloads']) await shown.getByText(tab).first().tap()
    await shown.getByRole('heading').first().waitFor()

    const isOpen = async () => (await page.locator('iframe').count()) > 0
    const pressBack = () => page.evaluate(() => history.back())
    // One press per look, with a second between them for the page to react. The poll ends at the
    // first look without a frame, so no press is left over that would leave the reader.
    await expect.poll(() => pressBack().then(isOpen), { interval: 1000, timeout: 20_000 }).toBe(false)
    await readerIsOpen(page)
  },
)

test('a special section opens from the paper’s page, and leads back to the paper', PATIENCE, async () => {
  await device.changePaper('specials')
  const page = await device.open()
  // Once the issue is open, the paper is asked whether there are any. Until then the menu has no such entry.
  const isKnown = page.waitForEvent('requestfinished', request =>
    `${request.url()} ${request.postData()}`.includes('specialsections'),
  )
  await readerIsOpen(page)
  // The wait was set up before the issue opened, so an early answer counts as well; opening the
  // menu sooner would find it without the entry.
  await isKnown
  await page.getByRole('button', { name: 'More' }).tap()
  await page.getByText('Special', { exact: true }).tap()
  await inPage(page).getByText('The North').first().tap()
  // N1 is a page of the section and A1 one of the main paper, so the two show which of them is
  // open.
  await page.getByText('N1', { exact: true }).waitFor()
  await page.getByRole('button', { name: 'Close' }).tap()
  await page.getByText('A1', { exact: true }).waitFor()
})

test('a foreign site gets nothing of what the paper’s page has stored', PATIENCE, async () => {
  // A second sample paper plays the foreign site. Port 0 lets the system choose free ports, so it
  // doesn't collide with the device's own paper.
  const stranger = await startSamplePaper({ port: 0, pagesPort: 0 })
  onTestFinished(() => stranger.close())
  await device.changePaper('')
  const page = await device.open('about:blank')
  await page.context().route('**/reader.config.json', async route => {
    const response = await route.fetch()
    const { sites, ...settings } = await response.json()
    // The paper's own sites stay as they are and one is added: the foreign address is now served
    // from the stranger's pages.
    const json = { ...settings, sites: { ...sites, 'https://foreign.example': stranger.pagesOrigin } }
    await route.fulfill({ response, json })
  })
  await page.goto(device.paper.origin)
  await readerIsOpen(page)
  await page.getByRole('button', { name: 'More' }).tap()
  await page.getByText('Help', { exact: true }).tap()
  await inPage(page).getByRole('link', { name: 'all that a page can ask' }).tap()

  const own = await pageAt(page, device.paper.pagesOrigin)
  // The paper's own page stores and gets back its data first. That shows that there is something
  // to be had when the foreign page asks in vain.
  await ask(own, 'storeUserInfo')
  await ask(own, 'getUserInfo')
  await own.getByText('xcj_getUserInfo("reader@example.com", "blue sky", "")').waitFor()

  await own.evaluate(() => {
    const link = document.createElement('a')
    // Path and query are those of the own page, so the stranger answers with the same page of
    // questions, under another origin.
    link.href = `https://foreign.example${location.pathname}${location.search}`
    document.body.append(link)
    link.click()
  })
  const foreign = await pageAt(page, stranger.pagesOrigin)
  await ask(foreign, 'getUserInfo')
  await ask(foreign, 'getFromKey')
  // Dialogs are for everybody. By the time of its answer the others would be there.
  await ask(foreign, 'confirm')
  await page.getByText('Yes', { exact: true }).tap()
  await foreign.getByText('answers.done(true)').waitFor()
  // Three questions were asked and one line has come: the answer to the dialog, which was asked
  // last.
  expect(await foreign.locator('.answers li').count()).toBe(1)
  await page.getByRole('button', { name: 'Back', exact: true }).tap()
  await inPage(page).getByText('Earlier this week').waitFor()
})

test('a page of the paper that knows nothing of the app works as in any browser', PATIENCE, async () => {
  const page = await device.open()
  await readerIsOpen(page)
  await page.getByRole('button', { name: 'More' }).tap()
  await page.getByText('Help', { exact: true }).tap()
  // The link is made inside the help page, so the way to the account is an ordinary one from page
  // to page, without a command to the app.
  await pageWith(page, 'details').then(help =>
    help.evaluate(() => {
      const link = Object.assign(document.createElement('a'), { href: 'devices.php' })
      document.body.append(link)
      link.click()
    }),
  )
  const account = await pageWith(page, '[data-devices]')
  // "Remove" asks back first. Once that is accepted, one device is left in the list.
  page.once('dialog', dialog => dialog.accept())
  await account.getByRole('button', { name: 'Remove' }).first().tap()
  await expect.poll(() => account.locator('[data-devices] li').count()).toBe(1)

  const download = page.waitForEvent('download')
  await account.getByText('Invoice for March').tap()
  expect((await download).suggestedFilename()).toBe('invoice-march.txt')

  await account.getByRole('button', { name: 'Copy number' }).tap()
  await account.getByText('Copied').waitFor()

  // The account page has to hear from the window it has opened: its thanks appear after the button
  // there was tapped.
  const confirmation = page.waitForEvent('popup')
  await account.getByRole('button', { name: 'Confirm' }).tap()
  await (await confirmation).getByRole('button', { name: 'It is me' }).tap()
  await account.getByText('Thank you, we know you.').waitFor()

  const terms = page.waitForEvent('popup')
  await account.getByText('Terms').tap()
  await (await terms).getByRole('heading', { name: 'Terms' }).waitFor()
  // The phone program is the system's: the browser says only when it refuses to open it.
  const refusals: string[] = []
  page.on('console', message => {
    if (message.type() === 'error') refusals.push(message.text())
  })
  await account.getByText('Call us').tap()
  // Success gives no sign to wait for, so a refusal gets half a second to show in the console.
  await page.waitForTimeout(500)
  expect(refusals).toEqual([])
})

test('on a site that knows nothing of the app Escape goes back page by page', PATIENCE, async () => {
  const page = await device.open()
  await readerIsOpen(page)
  await page.getByRole('button', { name: 'More' }).tap()
  await page.getByText('Help', { exact: true }).tap()
  const help = await pageWith(page, 'details')
  await help.evaluate(() => {
    // The address has a query of its own. Encoded, its ? and = become %3F and %3D, so that close=1
    // after it is read as part of the command and not of the address.
    const url = encodeURIComponent('https://tidings.papers.example/paper/devices.php?page=terms')
    window.open(`local://openInAppBrowser?url=${url}&close=1`)
  })
  const site = inPage(page)
  const shows = (title: string) => site.getByRole('heading', { name: title }).waitFor()
  await shows('Terms')
  await site.getByText('Privacy').tap()
  await shows('Privacy')
  // Such a site keeps the keys for itself.
  await page.evaluate(() => (document.activeElement as HTMLElement).blur())
  // Two pages were shown, so it takes two presses: from Privacy back to Terms, and from there out
  // to the reader, with no frame left.
  await page.keyboard.press('Escape')
  await shows('Terms')
  await page.keyboard.press('Escape')
  await readerIsOpen(page)
  expect(await page.locator('iframe').count()).toBe(0)
})

test('who has no issue yet finds the way on once the server is back', PATIENCE, async () => {
  await device.changePaper('members')
  const page = await device.open()
  const archive = inPage(page).getByRole('link', { name: 'Archive' })
  await archive.waitFor({ timeout: 45_000 })
  // The page is already shown when the server goes, so it is the tap on its link that fails.
  await device.stopServer()
  await archive.tap()
  await page.getByText('An error occurred').waitFor()
  await page.getByText('Cancel', { exact: true }).tap()
  await page.getByText('External contents not available offline').waitFor()
  // After "Cancel" the page that failed must not stay behind, empty, over the notice that offers
  // the retry.
  expect(await page.locator('iframe').count()).toBe(0)
  await device.startServer()
  // At the place of "Cancel": quicker than anybody reads, it would be a second touch on that.
  await page.waitForTimeout(300)
  await page.getByText('Retry', { exact: true }).tap()
  // The retry has to bring the paper's page itself back, as there is no issue beneath it to return
  // to.
  await archive.waitFor()
})

/** The web page over the reader that has such an element. */
async function pageWith(page: Page, element: string): Promise<Frame> {
  // The first frame is the app itself and is left out. A frame can go away while it is asked,
  // which counts as not having the element. If several have it, the last one is taken, and the
  // poll repeats until there is one.
  let found: Frame | undefined
  const look = async () => {
    for (const frame of page.frames().slice(1))
      if (
        (await frame
          .locator(element)
          .count()
          .catch(() => 0)) > 0
      )
        found = frame
    return found
  }
  await expect.poll(look).toBeDefined()
  return found as Frame
}

/** The page that prints what the app answers. */
async function pageAt(page: Page, origin: string): Promise<Frame> {
  // The frame is looked up anew at each try, as its address changes when a page is loaded into it.
  // The list of answers has to be there as well, because a frame has its address before its
  // content.
  const find = () => page.frames().find(frame => frame.url().startsWith(origin))
  await expect.poll(() => find()?.locator('.answers').count()).toBe(1)
  return find() as Frame
}

/**
 * Clicks the button of the form that sends this command, and doesn't wait for an answer; callers
 * look for that in the page's list. Without such a form nothing happens.
 */
const ask = (frame: Frame, command: string) =>
  frame.evaluate(
    name => document.querySelector<HTMLElement>(`[action="local://${name}"] button`)?.click(),
    command,
  )

/** The one in view: while another one comes, both are there. */
const inPage = (page: Page): FrameLocator => page.frameLocator('iframe:not([inert])')

/** By keys: in a page that has only just come from under a menu Chromium loses touches for a moment, though nobody is that quick. */
async function logIn(shown: FrameLocator, password = 'morning'): Promise<void> {
  // Unless a test gives another password, this is the one that the sample paper accepts.
  await shown.getByLabel('E-mail').fill('reader@example.com')
  await shown.getByLabel('Password').fill(password)
  await shown.getByLabel('Password').press('Enter')
}

/** As in browsers that lack something of what the script asks for. */
async function changeBridge(page: Page, asked: string | RegExp, missing: string): Promise<void> {
  // To be called before the app is opened, as a script that has already run stays as it is. The
  // real answer is fetched and goes on with its headers, with the first place that matches
  // replaced. The text asked for must therefore follow the wording of bridge.js: when nothing
  // matches, the script passes unchanged.
  await page.context().route('**/bridge.js', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace(asked, missing) })
  })
}
