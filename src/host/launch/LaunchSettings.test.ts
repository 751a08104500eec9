/*
 * Checks how launch settings are put together from the defaults, the served file, the last good
 * copy in `localStorage` and the page address, and how listeners hear of changes. The settings are
 * one shared object, so each test ends by resetting it along with the address and the mocks. The
 * stored copy isn't cleared and outlives a test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { launchSettings, loadLaunchSettings, onLaunchSettings, setLaunchSettings } from './LaunchSettings.ts'

const page = location.href

afterEach(() => {
  vi.restoreAllMocks()
  history.replaceState(null, '', page)
  setLaunchSettings()
})

test.each(['/', '/load/?page=4'])(
  'started at %s, the app has the served paper, and its server is where the app comes from',
  async address => {
    history.replaceState(null, '', address)
    vi.spyOn(window, 'fetch').mockImplementation(async file => {
      // Resolved against the page as a browser would: from "/load/" a relative name would become
      // "/load/reader.config.json" and get the 404.
      const isThere = new URL(String(file), location.href).pathname === '/reader.config.json'
      return new Response('{ "properties": { "pSetup": "mypaper" } }', { status: isThere ? 200 : 404 })
    })
    await loadLaunchSettings()
    expect(launchSettings.properties).toMatchObject({ pSetup: 'mypaper', machine: location.origin })
  },
)

test('a mistake in the served file leaves the last good one in use', async () => {
  const serve = (text: string, status = 200) =>
    vi.spyOn(window, 'fetch').mockResolvedValueOnce(new Response(text, { status }))
  serve('{ "properties": { "pSetup": "mypaper" } }')
  await loadLaunchSettings()
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  // In turn: no `properties`, no `pSetup`, a trailing comma that JSON forbids, and two error
  // statuses. Each is reported once and replaced by the stored copy, which makes five reports.
  for (const [text, status] of [
    ['{ "pSetup": "other" }'],
    ['{ "properties": { "appName": "Other" } }'],
    ['{ "properties": { "pSetup": "other", } }'],
    ['<p>Busy</p>', 503],
    ['Not found', 404],
  ] as const) {
    serve(text, status)
    await loadLaunchSettings()
    expect(launchSettings.properties.pSetup).toBe('mypaper')
  }
  expect(told).toHaveBeenCalledTimes(5)
})

test('over a silent line the last good one is in use', async () => {
  const fetch = vi.spyOn(window, 'fetch')
  fetch.mockResolvedValueOnce(new Response('{ "properties": { "pSetup": "mypaper" } }'))
  await loadLaunchSettings()
  // Empties the settings in memory, so that "mypaper" can only come from the stored copy.
  setLaunchSettings()
  // This answer never comes; the load ends when the one-second limit hands over the last good
  // settings.
  fetch.mockReturnValueOnce(new Promise(() => {}))
  await loadLaunchSettings()
  expect(launchSettings.properties.pSetup).toBe('mypaper')
})

/** There is none here. */
const withoutServedFile = () => vi.spyOn(console, 'error').mockImplementation(() => {})

test('the page address chooses the device, and its other keys are launch properties', async () => {
  withoutServedFile()
  history.replaceState(
    null,
    '',
    '?system=ios&tablet=false&fontScale=1.2&pSetup=demo&debugMode=true&issue=20250102',
  )
  await loadLaunchSettings()
  // Only "true" and "false" become flags, so `issue` stays a text, while the parser of `fontScale`
  // makes "1.2" a number. `pSetup` from the address wins over a served one.
  expect(launchSettings).toMatchObject({
    system: 'ios',
    tablet: false,
    fontScale: 1.2,
    properties: { pSetup: 'demo', debugMode: true, issue: '20250102' },
  })
})

test('values of the wrong kind leave the defaults', async () => {
  withoutServedFile()
  history.replaceState(null, '', '?system=windows&tablet=perhaps&fontScale=large')
  await loadLaunchSettings()
  expect(launchSettings.system).toBe('android')
  // Refused values are dropped rather than set to undefined, so the key itself has to be absent.
  expect(launchSettings).not.toHaveProperty('tablet')
  expect(launchSettings).not.toHaveProperty('fontScale')
})

test('a change is told, and going back to the defaults leaves nothing behind', () => {
  const seen: (boolean | undefined)[] = []
  const end = onLaunchSettings(() => seen.push(launchSettings.screenReader))
  setLaunchSettings({ screenReader: true })
  setLaunchSettings()
  end()
  setLaunchSettings({ screenReader: true })
  // The reset deletes `screenReader`, hence undefined; the last change comes after `end` and isn't
  // heard.
  expect(seen).toEqual([true, undefined])
})
