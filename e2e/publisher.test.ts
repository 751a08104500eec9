/** A publisher's page from another server speaks with the built app by the script that comes with it. */
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { chromium } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { findChromium } from '../tools/chromium.mjs'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

// The second column is the host of the outer page, the third whether the app's object is expected
// in the frame. Both hosts reach the same server, but to a browser they are different origins.
test.each([
  ['obeys the app', 'http://localhost', true],
  ['is a page like any other elsewhere', 'http://127.0.0.1', false],
])('a page with the app’s script %s', async (_, parent, speaks) => {
  const files = serveBuiltApp('dist')
  const server = createServer((request, response) => {
    if (request.url !== '/consent.html') return files?.(request, response)
    response.setHeader('Content-Type', 'text/html')
    // The port is read when a request comes, by which time it has been set below. The script comes
    // from localhost in both cases, so that only the outer page differs.
    response.end(`<script src="http://localhost:${port}/bridge.js"></script>`)
  }).listen(0)
  const { port } = server.address() as AddressInfo
  const browser = await chromium.launch({ executablePath: findChromium() })
  // Runs after a failed expectation too, so neither browser nor server outlives the test.
  onTestFinished(async () => {
    await browser.close()
    server.close()
  })
  const page = await browser.newPage()
  // Setting the content replaces the document but leaves its address, so the frame's parent has
  // the origin under test.
  await page.goto(`${parent}:${port}/closed.html`)
  await page.setContent(`<iframe src="http://127.0.0.1:${port}/consent.html"></iframe>`)
  // Frame 0 is the page itself, frame 1 the publisher's. Were it missing, the result would be
  // undefined, which equals neither expected value.
  expect(await page.frames()[1]?.evaluate(() => 'ReactNativeWebView' in window)).toBe(speaks)
})

test('the login page that the sample paper’s README shows opens today’s issue', {
  timeout: 120_000,
}, async () => {
  const device = await ReaderDevice.start()
  await device.changePaper('strict')
  const readme = readFileSync('sample-paper/README.md', 'utf8')
  // The s flag lets the dot cross line ends, and the capture stops at the first fence after
  // returnFromLogin. If nothing matches, the page stays empty and the test fails at the form.
  const [, shown = ''] = /```html\n(.*?returnFromLogin.*?)```/s.exec(readme) ?? []
  const { origin } = device.paper
  const body = shown
    .replaceAll('mypaper', 'sample')
    .replaceAll('https://app.paper.example', origin)
    .replaceAll('https://paper.example', origin)
    .replaceAll('https%3A%2F%2Fpaper.example', encodeURIComponent(origin))
  // A blank page first, so that both routes are in place before the app asks for anything.
  const page = await device.open('about:blank')
  await page.context().route(/options\.php/, route => route.fulfill({ contentType: 'text/html', body }))
  // Chromium takes the page for one of the wide net, which may load nothing from this machine.
  await page.context().route('**/bridge.js', async route => route.fulfill({ response: await route.fetch() }))
  await page.goto(origin)
  const form = page.frameLocator('iframe:not([inert])')
  await form.locator('[name=username]').fill('reader@example.com', { timeout: 45_000 })
  await form.locator('[name=password]').fill('morning')
  await form.getByRole('button').tap()
  await readerIsOpen(page)
})
