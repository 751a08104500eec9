/*
 * Renders pictures in a browser and follows which address the img element gets, when it loads or
 * fails, and what replaces it. Files on the device, pictures shared by many screens, and pictures
 * lost with the network each take another way through the component. A source with a cache setting
 * goes through the kept pictures; one without is only fetched, and tried again when the network
 * returns.
 */
import { Image } from 'react-native'
import { beforeAll, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause.ts'
import { files } from '../../files/Files.ts'
import { http } from '../../http/Http.ts'
import { keptPictures } from '../../images/keptPictures.ts'
import { localImages } from '../../images/LocalImages.ts'
import { setLaunchSettings } from '../../launch/LaunchSettings.ts'
import { networkReturn } from '../../network/networkReturn.ts'
import { offline } from '../../offline/Offline.ts'

const path = `${files.directories.document}/logo.png`
const uri = `file://${path}`

beforeAll(() => offline.start())

test('pictures on the device are shown, measured and turned into data addresses', async () => {
  const canvas = new OffscreenCanvas(30, 20)
  // Called only for its effect: Chromium doesn't encode a canvas that has no context. Nothing is
  // drawn, since only the size and the type matter.
  canvas.getContext('2d')
  await files.write(path, new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer()))
  const onLoad = vi.fn()
  await render(<Image source={{ uri }} onLoad={onLoad} />)
  await vi.waitFor(() => expect(onLoad).toHaveBeenCalledOnce())
  expect(await Image.getSize(uri)).toEqual({ width: 30, height: 20 })

  const address = await localImages.dataAddress(uri)
  expect(address).toMatch(/^data:image\/png;base64,/)
  expect(await localImages.dataAddress(address)).toBe(address)
  await expect(localImages.dataAddress(`${uri}.old`)).rejects.toThrow('404')
})

test('a picture that must be fresh comes once in a run, under an address of its own', async () => {
  // The encoded space shows that the query is extended as text: going through searchParams would
  // turn %20 into a plus sign.
  const source = { uri: `${location.origin}/icon.png?size=a%20b`, cache: 'reload' } as const
  const addresses = new Set<string | undefined>()
  for (let time = 0; time < 2; time++) {
    const { container, unmount } = await render(<Image source={source} />)
    addresses.add(container.querySelector('img')?.src)
    await unmount()
    // Lets the clock move on, so that a time taken at each drawing, instead of once at the start,
    // would put a second address into the set.
    await pause(2)
  }
  expect([...addresses]).toEqual([expect.stringMatching(/\/icon\.png\?size=a%20b&time=\d+$/)])
})

test('a picture of many screens is there when its site no longer is', async () => {
  const site = 'https://icons.example'
  const source = { uri: `${site}/news/own.png`, cache: 'reload' } as const
  // Only the place that the site leads to changes between the calls. The picture is kept under its
  // original address, so the second call can find it.
  const shownWith = async (place: string) => {
    setLaunchSettings({ sites: { [site]: place } })
    const onLoad = vi.fn()
    const { container, unmount } = await render(<Image source={source} onLoad={onLoad} />)
    // Its size is known before it is there, and only then it is kept.
    await vi.waitFor(() => expect(onLoad).toHaveBeenCalled())
    const address = container.querySelector('img')?.src
    await unmount()
    return address
  }
  expect(await shownWith(inject('pages'))).toContain('/news/own.png')
  // Keeping starts when the picture loads, but nobody waits for it to finish; the second call
  // needs it done.
  await vi.waitFor(async () => expect(await keptPictures.find(`${site}/news/own.png`)).toBeDefined())
  expect(await shownWith(`${location.origin}/nowhere`)).toMatch(/^blob:/)
  setLaunchSettings()
})

test('while its site takes its time, a picture of many screens is the one that came last', async () => {
  // Stands in for a picture kept earlier, so this test needs no former visit.
  const find = vi.spyOn(keptPictures, 'find').mockResolvedValue(`${location.origin}/icon.png`)
  // For 20 seconds there is neither a load nor an error, so only the timer of one second can bring
  // the kept picture.
  const source = { uri: `${inject('paper')}/test/bytes?length=9&wait=20000`, cache: 'reload' } as const
  const { container } = await render(<Image source={source} />)
  await vi.waitFor(() => expect(container.querySelector('img')?.src).toContain('icon.png'))
  find.mockRestore()
})

test('a picture that leaves the screen before it has come is no longer loaded', async () => {
  const source = { uri: `${inject('paper')}/test/bytes?length=9&wait=20000` }
  const { container, unmount } = await render(<Image source={source} />)
  // Taken before unmounting, since the container no longer holds it afterwards.
  const picture = container.querySelector('img')
  expect(picture).toHaveAttribute('src')
  await unmount()
  // The address is dropped in a microtask after the unmounting, and only if the picture is off the
  // page and still incomplete.
  await vi.waitFor(() => expect(picture).not.toHaveAttribute('src'))
  // The browser may keep it, and whatever it lies in.
  expect(picture?.parentNode).toBeNull()
})

test.each([
  ['the browser', () => dispatchEvent(new Event('online'))],
  ['the app', networkReturn.tell],
  ['a request', () => http.request({ method: 'GET', url: inject('paper') }).catch(() => undefined)],
])(
  'a picture that the lost network has kept away comes once %s sees that it is back',
  async (_, tellBack) => {
    const [onError, onLoad] = [vi.fn(), vi.fn()]
    // It comes at the second call.
    const source = { uri: `${inject('pages')}/news/pictures/shy.jpg?for=${crypto.randomUUID()}` }
    const { container } = await render(<Image {...{ source, onError, onLoad }} />)
    await vi.waitFor(() => expect(onError).toHaveBeenCalledOnce())
    expect(container.querySelector('img')).toHaveStyle({ visibility: 'hidden' })
    // The signal is repeated because the component may not be listening yet when onError is
    // called. Repeating does no harm: after the first failure each signal asks for attempt 2, and
    // setting the same number again draws nothing anew.
    await vi.waitFor(() => {
      tellBack()
      expect(onLoad).toHaveBeenCalledOnce()
    })
    // Looked up again, because a new attempt has a new key and thus a new img element.
    expect(container.querySelector('img')).toHaveStyle({ visibility: 'visible' })
  },
)

test('a tinted picture comes back, too', async () => {
  const [onError, onLoad] = [vi.fn(), vi.fn()]
  // The random part makes the address new to the browser, so no earlier answer can be used for it.
  const source = { uri: `${inject('pages')}/news/pictures/shy.jpg?for=${crypto.randomUUID()}` }
  // A tint rules out the fitted picture, so the library's own image is drawn. The retry lies in
  // the component above both and has to work for either.
  await render(<Image {...{ source, onError, onLoad }} tintColor="red" />)
  await vi.waitFor(() => expect(onError).toHaveBeenCalledOnce())
  expect(onLoad).not.toHaveBeenCalled()
  await vi.waitFor(() => {
    networkReturn.tell()
    expect(onLoad).toHaveBeenCalledOnce()
  })
})
