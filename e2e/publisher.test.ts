/** A publisher's page from another server speaks with the built app by the script that comes with it. */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { chromium } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { findChromium } from '../tools/chromium.mjs'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'

test.each([
  ['obeys the app', 'http://localhost', true],
  ['is a page like any other elsewhere', 'http://127.0.0.1', false],
])('a page with the app’s script %s', async (_, parent, speaks) => {
  const files = serveBuiltApp('dist')
  const server = createServer((request, response) => {
    if (request.url !== '/consent.html') return files?.(request, response)
    response.setHeader('Content-Type', 'text/html')
    response.end(`<script src="http://localhost:${port}/bridge.js"></script>`)
  }).listen(0)
  const { port } = server.address() as AddressInfo
  const browser = await chromium.launch({ executablePath: findChromium() })
  onTestFinished(async () => {
    await browser.close()
    server.close()
  })
  const page = await browser.newPage()
  await page.goto(`${parent}:${port}/closed.html`)
  await page.setContent(`<iframe src="http://127.0.0.1:${port}/consent.html"></iframe>`)
  expect(await page.frames()[1]?.evaluate(() => 'ReactNativeWebView' in window)).toBe(speaks)
})
