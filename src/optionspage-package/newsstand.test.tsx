/** The newsstand's screens against the sample paper, as a reader goes through them. */
import { View } from 'react-native'
import { afterEach, expect, inject, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { http } from '../host/http/Http'
import { listen } from '../host/keys/testHearing'
import { KitRoot } from '../views/shared/KitRoot'
import type { Issue } from './editions/Issue'
import { Root } from './Root'
import { hostProps } from './testNewsstand'

/**
 * These three are shared by all tests of the file, so each test relies on the clearing below to
 * find them without calls.
 */
const onIssuePress = vi.fn<(issue: Issue) => void>()
const onRouteChange = vi.fn()
const onClose = vi.fn()

// Restoring gives http.request back its own function after a test that has left it without an
// answer. Clearing empties the recorded calls, or toHaveBeenCalledOnce and lastCall would see
// those of an earlier test.
afterEach(() => {
  vi.restoreAllMocks()
  vi.clearAllMocks()
})

/**
 * Waits for the first tab, so that a test starts with the list loaded. The returned screen is
 * needed only where a test unmounts it to open the newsstand a second time.
 */
async function open(pSetup = 'sample') {
  const screen = await render(newsstandOf(pSetup))
  await expect.element(tab('TODAY')).toBeVisible()
  return screen
}

function newsstandOf(pSetup: string, initialRoute?: string) {
  return (
    <KitRoot>
      <View style={{ height: 800, width: 400 }}>
        <Root
          {...hostProps}
          pSetup={pSetup}
          initialRoute={initialRoute}
          server={inject('paper')}
          supportColor="#123456"
          issueCallbacks={{ onIssuePress }}
          onRouteChange={onRouteChange}
          onClose={onClose}
          needsCssProvider={false}
        />
      </View>
    </KitRoot>
  )
}

const tab = (name: string) => page.getByRole('tab', { name, exact: true })
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
/** Editions can be pressed all over, though buttons of their own lie on them. */
const press = (name: string | RegExp) => (button(name).first().element() as HTMLElement).click()
/**
 * Days before the first roll over into the month before: on 1 March of a common year, dayOf(2,
 * 'long') sets the date to -1, which gives "27 February".
 */
const dayOf = (daysAgo: number, month: 'short' | 'long') => {
  const day = new Date()
  day.setDate(day.getDate() - daysAgo)
  return { day, text: `${day.getDate()} ${day.toLocaleDateString('en', { month })}` }
}

test('a server that never answers doesn’t keep the reader in the newsstand', async () => {
  // The promise never settles, so neither an answer nor an error arrives: the close button has to
  // work while the newsstand is still waiting.
  vi.spyOn(http, 'request').mockReturnValue(new Promise(() => {}))
  await render(newsstandOf('sample'))
  await button('Close').click()
  expect(onClose).toHaveBeenCalledOnce()
})

test('who is refused an issue of the publisher’s second paper gets to the login, however late the server is', async () => {
  const { unmount } = await open('sample.first-paper')
  await unmount()
  // Only the first opening was answered. The second has another setup, starts at 'login' and gets
  // nothing from the server, so the iframe must appear without waiting for a response.
  vi.spyOn(http, 'request').mockReturnValue(new Promise(() => {}))
  await render(newsstandOf('sample.first-paper-xp-second', 'login'))
  await expect.poll(() => document.querySelector('iframe')).not.toBeNull()
})

test('another day is chosen on the calendar, and its issue opens', async () => {
  await open()
  await tab('TODAY').click()
  await button('Calendar').click()
  const { day, text } = dayOf(2, 'long')
  // On the first two days of a month, the day before yesterday lies in the previous month, whose
  // button has to be pressed before its days can be found.
  if (day.getMonth() !== new Date().getMonth())
    await button(day.toLocaleDateString('en', { month: 'long', year: 'numeric' })).click()
  await button(`${text} ${day.getFullYear()}`).click()
  const weekday = day.toLocaleDateString('en', { weekday: 'long' })
  await expect
    .element(page.getByRole('heading', { name: `${weekday} ${dayOf(2, 'short').text}` }))
    .toBeVisible()
  await button(new RegExp(`^Ellory & Bay, ${weekday}`)).click()
  // Without a call, the empty array leaves the issue undefined, and the comparison below fails
  // with a readable difference instead of a TypeError. The issue's name ends in the day with two
  // digits, so the 5th is compared as "05".
  const [issue] = onIssuePress.mock.lastCall ?? []
  expect([issue?.getEdition(), issue?.getIssue().slice(-2)]).toEqual([
    'Main',
    String(day.getDate()).padStart(2, '0'),
  ])
  // The tab says what it shows by now.
  const chosen = page.getByRole('tab', { name: weekday.toUpperCase(), exact: true })
  // Waiting for the selected state makes sure that the issue's tab is the current one before
  // Escape is pressed; otherwise the "false" below could pass too early.
  await expect.element(chosen).toHaveAttribute('aria-selected', 'true')
  await userEvent.keyboard('{Escape}')
  await expect.element(chosen).toHaveAttribute('aria-selected', 'false')
})

test('a favourite is marked, is shown under the day, and is there at the next opening', async () => {
  const { unmount } = await open()
  await tab('TODAY').click()
  await button('Favorites').last().click()
  await page.getByRole('textbox', { name: 'Search' }).fill('scho')
  // Once "Books" is gone the search has taken effect, so the next click meets the filtered list
  // and not one that is about to change.
  await expect.element(button('Books')).not.toBeInTheDocument()
  await button('Favorites: Schools').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(button(/^Schools, /).first()).toBeVisible()
  // The second opening mounts everything anew with the same setup, so the favourite can't come
  // from the state of the first one's components.
  await unmount()
  await open()
  await tab('TODAY').click()
  await expect.element(button(/^Schools, /).first()).toBeInTheDocument()
})

test('an edition whose issues come late shows the newest at once, then all', async () => {
  const paper = 'sample.grouped'
  // The switch is set on the sample server before the newsstand opens, and for this setup's name
  // alone, so that the other tests keep their grouping.
  await fetch(`${inject('paper')}/switches/${paper}`, { method: 'POST', body: 'maxEditionsNotGrouped=1' })
  await open(paper)
  await tab('OTHERS').click()
  await expect.element(button('Books').first()).toBeVisible()
  press('Books')
  const cards = () => page.getByRole('button', { name: /^Books, \w+day/ }).elements().length
  // Both counts are awaited in this order: one card shows that the newest issue didn't wait for
  // the rest, two that the late one was added.
  await expect.poll(cards).toBe(1)
  await expect.poll(cards).toBe(2)
  press('Back, Books')
  await expect.element(button('Regions').first()).toBeVisible()
})

test('the drawer leads to other screens, and the host learns of each, as do those who don’t see it', async () => {
  // Listening starts before the newsstand opens, or its first announcement would be missed. The
  // same array grows with each one, and the whole of it is compared, so a screen announced twice
  // fails the test.
  const heard = listen()
  await open()
  await expect.poll(() => heard).toEqual(['Newsstand'])
  await tab('ARCHIVE').click()
  await button('More').click()
  await button('Account').click()
  await expect.poll(() => heard).toEqual(['Newsstand', 'Account'])
  await vi.waitFor(() => expect(onRouteChange.mock.lastCall?.[0]?.getRoute()).toBe('login'))
  // The iframe may not be there at first. The assertion then throws on undefined, and waitFor
  // tries again.
  await vi.waitFor(() =>
    expect(document.querySelector('iframe')?.src).toContain('/tidings/optionspage.stable.1/ipad_login.php?'),
  )
  await expect.element(tab('TODAY')).not.toBeInTheDocument()
  // Escape is the way back, to where the reader was.
  await userEvent.keyboard('{Escape}')
  await expect.element(tab('ARCHIVE')).toHaveAttribute('aria-selected', 'true')
  expect(onClose).not.toHaveBeenCalled()

  await button('More').click()
  await button('Account').click()
  await button('More').click()
  await button('Newsstand').click()
  // Choosing the newsstand in the drawer leads to its first tab, unlike Escape above, which led
  // back to the archive.
  await expect.element(page.getByRole('tab').first()).toHaveAttribute('aria-selected', 'true')
  expect(document.querySelector('iframe')).toBeNull()
  // Who chooses where he is finds the drawer closed.
  await button('More').click()
  await button('Newsstand').click()
  // The closed drawer stays in the document, so its button can still be found; an inert ancestor
  // is what shows that it is closed.
  await expect.poll(() => button('Newsstand').element().closest('[inert]')).not.toBeNull()
})
