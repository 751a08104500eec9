/*
 * Renders the updater against the sample paper's server and follows new logic from the download to
 * the restart. Along the way it checks which logic is chosen, whether the paper still offers an
 * update, and whether the screen restarts the app or calls onBack. The restart itself is replaced
 * by a counter. Chosen logic is kept outside the screen, so the setup before each test takes it
 * back first.
 */
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import signingKey from '../../../sample-paper/sampleSigningKey.json'
import { bundle, PACKAGED_LOGIC } from '../../host/bundle/Bundle'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { patience } from '../../host/patience'
import { API } from '../../lib/core/API'
import { app } from '../../lib/core/AppValues'
import { getMainPSetup } from '../../lib/core/Services'
import { openPaper } from '../../lib/core/testPaper'
import { VelmoraFileUtils } from '../../lib/store/VelmoraFileUtils'
import { FileUtils } from '../../lib/utils/FileUtils'
import { OurBridge } from '../../lib/utils/OurBridge'
import { takeLogs } from '../../lib/utils/testLogs'
import { HintOverlay } from '../../views/shared/hint/HintOverlay'
import { UpdaterScreen } from './UpdaterScreen'

const paper = inject('paper')
/**
 * The key file holds URL-safe base64 without padding, while the app's setting takes the plain
 * alphabet. One = fits a key of 32 bytes, whose 43 characters it fills up to 44.
 */
const KEY = signingKey.x.replaceAll('-', '+').replaceAll('_', '/').concat('=')

const restart = vi.fn()

beforeEach(async () => {
  setLaunchSettings()
  restart.mockReset()
  vi.spyOn(bundle, 'restart').mockImplementation(restart)
  vi.stubEnv('VITE_LOGIC_KEY', KEY)
  await openPaper(paper, 'sample.new-logic')
  await OurBridge.resetBundleName()
  await FileUtils.clearUnusedDownloadedFiles(VelmoraFileUtils.getBundlesDirectory())
})
afterEach(() => {
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
})

const failure = page.getByText('Download of bundle finish with error')

test.each(['android', 'ios'] as const)('fetches the logic for %s and restarts with it', async system => {
  setLaunchSettings({ system })
  // Three leftovers: a folder outside this version's own, the logic in use, and one beside it that
  // nothing uses. Only the one in use may outlive the update, although bundle_002 is chosen by
  // then.
  const old = `${VelmoraFileUtils.getBundlesDirectory()}0_9`
  const current = `${VelmoraFileUtils.getBundleDirectory()}bundle_001`
  const unused = `${VelmoraFileUtils.getBundleDirectory()}bundle_000`
  for (const folder of [old, current, unused]) await FileUtils.write(`${folder}/x.bundle`, 'old')
  await OurBridge.saveBundleName(`${current}/x.bundle`, '1.0')

  expect(getMainPSetup().bundleUpdateAvailable).toBe(true)
  await render(
    <>
      <UpdaterScreen />
      <HintOverlay />
    </>,
  )
  // Hiding the hint is what restarts the app, so closing it saves the wait until it hides by
  // itself.
  await page.getByRole('button', { name: 'Close' }).click()
  await expect.poll(() => restart.mock.calls.length).toBe(1)

  const { path, appVersion } = await bundle.chosenLogic()
  expect(path).toBe(`${VelmoraFileUtils.getBundleDirectory()}bundle_002/${FileUtils.getBundleFilename()}`)
  expect(appVersion).toBe(app.appVersionName)
  await expect(bundle.readLogic(path)).resolves.toBeInstanceOf(Uint8Array)
  expect(getMainPSetup().bundleUpdateAvailable).toBe(false)
  expect(await Promise.all([old, unused, current].map(FileUtils.exists))).toEqual([false, false, true])
})

// hasToPress tells two ways on apart: with a wrong or absent key the screen goes on by itself,
// while a failed download shows an error with a button to press.
test.each<[string, prepare: () => unknown, hasToPress: boolean]>([
  ['with another key', () => vi.stubEnv('VITE_LOGIC_KEY', btoa('x'.repeat(32))), false],
  ['without a key', () => vi.stubEnv('VITE_LOGIC_KEY', ''), false],
  [
    'from a server that has none',
    () => vi.spyOn(API, 'getBundleDownloadUrl').mockReturnValue(`${paper}/none`),
    true,
  ],
])('logic %s is refused, and the start goes on', async (_, prepare, hasToPress) => {
  takeLogs(/The new logic (doesn’t run here|can’t be had)/)
  prepare()
  const onBack = vi.fn()
  await render(<UpdaterScreen route={{ params: { onBack } }} />)
  if (hasToPress) {
    await expect.element(failure).toBeVisible()
    await page.getByRole('button', { name: 'BACK' }).click()
  }
  await expect.poll(() => onBack.mock.calls.length).toBe(1)
  expect(await OurBridge.getBundleName()).toEqual({ bundleName: '' })
  // A refusal leaves the offer standing, unlike logic that was fetched.
  expect(getMainPSetup().bundleUpdateAvailable).toBe(true)
  expect(restart).not.toHaveBeenCalled()
})

test('logic that didn’t start is not fetched a second time: the start goes on without it', async () => {
  // With a manual restart the logic is fetched and chosen but doesn't run yet. The RELOAD button
  // shows that the download is over, so the screen can be taken away.
  const first = await render(<UpdaterScreen manualRestartContext />)
  await expect.element(page.getByRole('button', { name: 'RELOAD' })).toBeVisible()
  await first.unmount()
  // Stands for a start that fell back to the logic the app came with. The paper then offers the
  // same update again, and the screen has to turn it down.
  await bundle.chooseLogic(PACKAGED_LOGIC)

  getMainPSetup().setBundleUpdateAvailable?.(true)
  const onBack = vi.fn()
  await render(<UpdaterScreen route={{ params: { onBack } }} />)
  await expect.poll(() => onBack.mock.calls.length).toBe(1)
  expect(await OurBridge.getBundleName()).toEqual({ bundleName: '' })
  expect(getMainPSetup().bundleUpdateAvailable).toBe(false)
  expect(restart).not.toHaveBeenCalled()
})

test('logic that takes long comes while the reader reads, and runs from the next start', async () => {
  const { factor } = patience
  // The factor is shared by whatever reads it, so it is put back even when the test fails.
  onTestFinished(() => {
    patience.factor = factor
  })
  // 8000 ms times 0 is 0, so the screen goes on at once while the download still runs.
  patience.factor = 0
  const onBack = vi.fn()
  await render(<UpdaterScreen route={{ params: { onBack } }} />)
  await expect.poll(async () => (await bundle.chosenLogic()).path).toContain('bundle_002')
  await expect.poll(() => getMainPSetup().bundleUpdateAvailable).toBe(false)
  // Once, although two things could call it: the timer that ran out and the download that ended
  // later.
  expect(onBack).toHaveBeenCalledOnce()
  expect(restart).not.toHaveBeenCalled()
})

test('the reader can restart the app', async () => {
  await render(<UpdaterScreen manualRestartContext />)
  await page.getByRole('button', { name: 'RELOAD' }).click()
  await expect.poll(() => restart.mock.calls.length).toBe(1)
})
