/** What the paper changes about the app from afar: its settings, and its logic. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import signingKey from '../sample-paper/sampleSigningKey.json' with { type: 'json' }
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

const RESTART_HINT = 'The application will restart'

const folder = mkdtempSync(join(tmpdir(), 'builds-'))
// The device may still fetch the rest of the app when its test has ended.
afterAll(() => rmSync(folder, { recursive: true }))

let device: ReaderDevice

beforeEach(async () => {
  device = await ReaderDevice.start()
})

test('a paper that has changed restarts the app while it is read, and reads on', async () => {
  const page = await device.open()
  await readerIsOpen(page)
  const opened = await page.locator('[role=img]').first().elementHandle()
  await device.changePaper('layoutStyle=other')

  // The app asks what has changed when it is online again.
  const network = page.context()
  await network.setOffline(true)
  await page.waitForTimeout(3000)
  await network.setOffline(false)
  await page.getByText(RESTART_HINT).waitFor()
  await page.waitForFunction(picture => !picture?.isConnected, opened)
  await readerIsOpen(page)
})

test('newer logic is fetched once and runs from then on', async () => {
  await serveAppWithKey()
  await device.changePaper('new-logic')
  const page = await device.open()
  const versions: (string | null)[] = []
  page.on('request', request => {
    const { searchParams } = new URL(request.url())
    if (['getBundle', 'config'].includes(searchParams.get('action') ?? ''))
      versions.push(searchParams.get('bundleVersion'))
  })
  await page.getByText(RESTART_HINT).waitFor()
  await readerIsOpen(page)
  await page.reload()
  await readerIsOpen(page)
  expect(versions).toEqual(['001', '002', '002'])
})

/** It takes the logic that the sample paper signs. */
async function serveAppWithKey(): Promise<void> {
  vi.stubEnv('VITE_LOGIC_KEY', Buffer.from(signingKey.x, 'base64url').toString('base64'))
  await build({ build: { outDir: folder }, logLevel: 'error' })
  vi.unstubAllEnvs()
  await device.stopServer()
  device.app = serveBuiltApp(folder)
  await device.startServer()
}
