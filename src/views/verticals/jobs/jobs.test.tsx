/** The jobs of the sample paper. */
import { colord } from 'colord'
import { View } from 'react-native'
import { beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { networkReturn } from '../../../host/network/networkReturn'
import { API } from '../../../lib/core/API'
import { getRssIndexManager } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { Css } from '../../shared/css/Css'
import { KitRoot } from '../../shared/KitRoot'
import { CustomNavigationContainer } from '../../shared/screen/CustomNavigationContainer'
import { VelmoraSafeAreaProvider } from '../../shared/screen/SafeArea'
import { VerticalJobNavigator } from './VerticalJobNavigator'

// Each test begins at the filter form of a freshly opened sample paper. The paper and its index
// are awaited before rendering, because the screens read their colours, texts and job manager
// while they are drawn. The fixed height gives the flexible layout a space to fill.
beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getRssIndexManager().init()
  await render(
    <View style={{ height: 800 }}>
      <KitRoot>
        <VelmoraSafeAreaProvider>
          <CustomNavigationContainer independent>
            <VerticalJobNavigator />
          </CustomNavigationContainer>
        </VelmoraSafeAreaProvider>
      </KitRoot>
    </View>,
  )
})

/**
 * Names otherwise match in part and without regard to case, so 'Search' would find 'Save search'
 * as well.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const field = (name: string) => page.getByRole('textbox', { name })

test('a search can be saved, and runs again from there', async () => {
  // The place fills in by itself after the form has appeared. It becomes part of the saved search,
  // whose button is later looked up as 'Deckhand Port Ellory'.
  await expect.element(page.getByText('Port Ellory, EL')).toBeVisible()
  await field('Enter a keyword for search').fill('Deckhand')
  await button('Search').click()
  await expect.element(page.getByText('Jobs: 3')).toBeVisible()
  // Nobody comes upon the form any more, which lies under the list.
  expect(field('Enter a keyword for search').elements()).toEqual([])
  // Other buttons may bear the same name; the one meant here comes last in the document.
  await button('More').last().click()
  await button('Save search').click()
  await page.getByRole('tab', { name: 'Saved Searches' }).click()
  await expect.element(page.getByText('Saved Searches: 1')).toBeVisible()
  // The spy is set after the first search and the saving, so it counts the requests of the
  // repeated search alone. It has no answer of its own, so the real call still runs and can bring
  // the three jobs.
  const service = vi.spyOn(API, 'get')
  await page.getByRole('button', { name: 'Deckhand Port Ellory' }).click()
  await expect.element(page.getByText('Jobs: 3')).toBeVisible()
  // There may be new ones.
  expect(service).toHaveBeenCalledOnce()
  service.mockRestore()
})

test('Back from the list leads to the button that had begun the search', async () => {
  await expect.element(page.getByText('Port Ellory, EL')).toBeVisible()
  await button('Search').click()
  await expect.element(page.getByText(/^Jobs: /)).toBeVisible()
  // Escape plays the part of Back here.
  await userEvent.keyboard('{Escape}')
  await expect.element(button('Search')).toHaveFocus()
})

test('in the dark, what stands on the round button can be seen', async () => {
  // The form has already been drawn by beforeEach; what is measured below appears after the
  // search, when the dark colours are in force.
  vi.spyOn(Css, 'isDarkTheme').mockReturnValue(true)
  vi.spyOn(Css, 'getDefaultBackgroundColor').mockReturnValue('#212121')
  // Registered before the first expectation, so that the colours are restored even if the test
  // fails and later tests are not left in the dark.
  onTestFinished(() => void vi.restoreAllMocks())
  await expect.element(page.getByText('Port Ellory, EL')).toBeVisible()
  await button('Search').click()
  await expect.element(page.getByText(/^Jobs: /)).toBeVisible()
  const circle = button('More').last().element()
  // The last element inside the button is taken for the glyph. A button without inner elements
  // would be compared with itself, and the test would fail.
  const glyph = [...circle.querySelectorAll('*')].at(-1) ?? circle
  const [ground = 0, ink = 0] = [getComputedStyle(circle).backgroundColor, getComputedStyle(glyph).color].map(
    color => colord(color).brightness(),
  )
  // Brightness runs from 0 for black to 1 for white. On a ground of #212121, about 0.13, the glyph
  // has to be brighter than 0.33.
  expect(Math.abs(ground - ink)).toBeGreaterThan(0.2)
})

// The width follows from 360 / 1.4, which is about 257. Instead of enlarging the letters, the test
// shrinks the room around them.
test('on a small phone with large letters no choice writes over its neighbours', async () => {
  // As much room as 360 points leave to letters at 140 %.
  await page.viewport(257, 740)
  onTestFinished(() => page.viewport(412, 915))
  await button('Advance filters').click()
  await expect.element(page.getByRole('radio', { name: 'Temporary' })).toBeVisible()
  // A range around the contents measures the text even where it sticks out of its button. The
  // texts of the buttons that are too narrow are returned, so that a failure names them.
  const writtenOver = () =>
    page
      .getByRole('radio')
      .elements()
      .filter(choice => {
        const text = document.createRange()
        text.selectNodeContents(choice)
        return text.getBoundingClientRect().width > choice.getBoundingClientRect().width
      })
      .map(choice => choice.textContent)
  // Polled, because the layout may need a moment to settle after the buttons appear.
  await expect.poll(writtenOver).toEqual([])
})

test('a salary that ends before it begins is told, and searches for nothing', async () => {
  await button('Advance filters').click()
  await field('Min. salary').fill('30000')
  await field('Max. salary').fill('20000')
  await button('Search').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('min must be less than max')
  // A blank maximum sets no upper limit, so a minimum of 30000 alone is accepted and the same form
  // now opens the list.
  await field('Max. salary').fill('')
  await button('Search').click()
  await expect.element(page.getByText(/^Jobs: /)).toBeVisible()
})

test.each([
  ['leads there', 'https://jobs.example', 1],
  ['leads nowhere in a build without one', '', 0],
])('a job that has its page on the job board %s', async (_, board, buttons) => {
  // Set before the search, because the rows ask for the job's page while they are drawn.
  vi.stubEnv('VITE_JOB_BOARD', board)
  await field('Enter a keyword for search').fill('Baker')
  await button('Search').click()
  // Waiting for the text matters most where no button is expected: before the list arrives there
  // would be none either, and the check would prove nothing.
  await expect.element(page.getByText('Baker', { exact: true }).first()).toBeVisible()
  // Several jobs may be called Baker, so the sign reduces the count to 1 for some and 0 for none.
  expect(Math.sign(button('Baker').elements().length)).toBe(buttons)
  vi.unstubAllEnvs()
})

test('a search that has failed can be repeated as it was', async () => {
  await expect.element(page.getByText('Port Ellory, EL')).toBeVisible()
  await field('Enter a keyword for search').fill('Deckhand')
  const service = vi.spyOn(API, 'get').mockRejectedValue(new Error('The server is out of reach'))
  await button('Search').click()
  const failure = page.getByText(/^Something went wrong/)
  await expect.element(failure).toBeVisible()
  // Restored before the second search, which would otherwise be rejected as well.
  service.mockRestore()
  // Pressing the message leads back to the form. The word is not typed again, so finding three
  // jobs shows that the form has kept it.
  await failure.click()
  await button('Search').click()
  await expect.element(page.getByText('Jobs: 3')).toBeVisible()
})

test('a search that a silent line has kept back comes with the next answer', async () => {
  await expect.element(page.getByText('Port Ellory, EL')).toBeVisible()
  const service = vi.spyOn(API, 'get').mockRejectedValue(new Error('no answer'))
  await button('Search').click()
  await expect.element(page.getByText(/^Something went wrong/)).toBeVisible()
  service.mockRestore()
  // Nothing is pressed from here on, so the list can come only from the news that the network is
  // back. The service has to work again by then, or the repetition would fail like the first
  // attempt.
  networkReturn.tell()
  await expect.element(page.getByText(/^Jobs: /)).toBeVisible()
})
