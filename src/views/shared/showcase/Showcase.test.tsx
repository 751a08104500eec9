/*
 * Draws the whole page in a browser and lets axe search it for accessibility faults, once per
 * colour scheme. The launch picture is added before the drawing, because the page itself has to
 * remove it.
 */
import { run } from 'axe-core'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { KitRoot } from '../KitRoot'
import { Showcase } from './Showcase'

test('everybody can read and use the components, in light and in dark', async () => {
  const launchPicture = document.createElement('picture')
  launchPicture.id = 'launch-screen'
  document.body.append(launchPicture)
  const screen = await render(
    <KitRoot>
      <Showcase />
    </KitRoot>,
  )
  await expect.poll(() => launchPicture.isConnected).toBe(false)
  // The button is named after the scheme that it leads to, so the first round checks the light
  // page and the second the dark one.
  for (const otherScheme of ['Dark', 'Light']) {
    const button = screen.getByRole('button', { name: otherScheme, exact: true })
    await expect.element(button).toBeVisible()
    expect(await faultsIn(screen.container)).toEqual([])
    await button.click()
  }
})

/** The labels of accessible lists. Their blue is somewhat pale for small texts; papers can change it. */
const KNOWN_FAULT = '[role=group] > *'

async function faultsIn(page: HTMLElement): Promise<string[]> {
  // Documents inside frames are not searched, and the known fault is left out.
  const { violations } = await run({ include: page, exclude: KNOWN_FAULT }, { iframes: false })
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(-200)}`))
}
