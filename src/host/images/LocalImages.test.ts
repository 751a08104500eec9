import { beforeAll, expect, test, vi } from 'vitest'
import { losePatience } from '../../lib/utils/testPatience.ts'
import { files } from '../files/Files.ts'
import { offline } from '../offline/Offline.ts'
import { localImages } from './LocalImages.ts'

const folder = `${files.directories.document}/pictures`

beforeAll(() => offline.start())

test.each(['front page.png', '100% #1?.png'])(
  'the page shows "%s", and the new picture once it is replaced',
  async name => {
    const url = `file://${folder}/./${name}`

    await files.write(`${folder}/${name}`, await picture(30, 20))
    expect(await shownSize(localImages.source(url))).toEqual([30, 20])

    await files.write(`${folder}/${name}`, await picture(7, 9))
    expect(await shownSize(localImages.source(url))).toEqual([7, 9])
  },
)

test('missing files and paths that lead out of the device are not found', async () => {
  expect((await fetch(localImages.source(`file://${folder}/missing.png`))).status).toBe(404)
  expect((await fetch('/device-files/%2E%2E%2Fsecret')).status).toBe(404)
})

test('a drawing with a script in it gets no hold of the app', async () => {
  const script = '<script>parent.document.title = "taken over"</script>'
  await files.write(`${folder}/logo.svg`, `<svg xmlns="http://www.w3.org/2000/svg">${script}</svg>`)
  const frame = document.createElement('iframe')
  frame.src = localImages.source(`file://${folder}/logo.svg`)
  document.body.append(frame)
  await new Promise(resolve => frame.addEventListener('load', resolve))

  expect(document.title).not.toBe('taken over')
  expect(frame.contentDocument).toBeNull()
  frame.remove()
})

test('web documents take in the pictures, fonts and styles that they name, and nothing else', async () => {
  await files.write(`${folder}/a.gif`, 'gif')
  await files.write(`${folder}/b c.ttf`, 'font')
  await files.write(`${folder}/login.db`, 'secret')
  await files.write(`${files.directories.pictures}/own.gif`, 'gif')
  const gif = `data:image/gif;base64,${btoa('gif')}`
  const font = `data:font/ttf;base64,${btoa('font')}`
  const at = `file://${folder}`

  const html = (picture: string, face: string) => `
    <style>@font-face { src: url('${face}') } body { background: url(${picture}) }</style>
    <img src="${picture}"><img src=${picture}><p style="background: url(&quot;${picture}&quot;)">
    Kept at ${at}/a.gif <img src="${at}/missing.gif"><a href="${at}/login.db">
    <img src="file:///../a.gif"><img src="file://${files.directories.pictures}/own.gif">
    <img src="file:///android_asset/../device-files${folder}/login.db?.png">
    <img src="${at}/login.db?.png"><img src="${at}/login.db#.png">`
  expect(await localImages.embed(html(`${at}/a.gif`, `${at}/b c.ttf`))).toBe(html(gif, font))

  // Fonts stay in memory, but only as long as their files are the same.
  await files.write(`${folder}/b c.ttf`, 'other font')
  const other = `data:font/ttf;base64,${btoa('other font')}`
  expect(await localImages.embed(html(`${at}/a.gif`, `${at}/b c.ttf`))).toBe(html(gif, other))
})

test('a font that breaks off costs a text none of its pictures, and comes with the next text', async () => {
  await files.write(`${folder}/c.gif`, 'gif')
  await files.write(`${folder}/c.ttf`, 'font')
  const html = (picture: string, face: string) => `<img src="${picture}"><p style="src: url(${face})">`
  const [picture, face] = [`file://${folder}/c.gif`, `file://${folder}/c.ttf`]
  const gif = `data:image/gif;base64,${btoa('gif')}`
  const { fetch } = window
  const broken = new ReadableStream({ pull: stream => stream.error(new TypeError('Broken off')) })
  const fetched = vi
    .spyOn(window, 'fetch')
    .mockImplementation(address =>
      String(address).includes('c.ttf') ? Promise.resolve(new Response(broken)) : fetch(address),
    )
  expect(await localImages.embed(html(picture, face))).toBe(html(gif, face))
  fetched.mockRestore()
  expect(await localImages.embed(html(picture, face))).toBe(html(gif, `data:font/ttf;base64,${btoa('font')}`))
})

test('no text waits long for a font that is on its way, and those that follow have it', async () => {
  await files.write(`${folder}/d.ttf`, 'font')
  const html = (face: string) => `<p style="src: url(${face})">`
  const face = `file://${folder}/d.ttf`
  const { fetch } = window
  let arrive = () => {}
  const arrival = new Promise<void>(resolve => {
    arrive = resolve
  })
  const fetched = vi.spyOn(window, 'fetch').mockImplementation(async address => {
    await arrival
    return fetch(address)
  })
  losePatience()
  expect(await localImages.embed(html(face))).toBe(html(face))
  arrive()
  await expect.poll(() => localImages.embed(html(face))).toBe(html(`data:font/ttf;base64,${btoa('font')}`))
  expect(fetched).toHaveBeenCalledOnce()
  fetched.mockRestore()
})

async function shownSize(address: string): Promise<[number, number]> {
  const image = new Image()
  image.src = address
  await image.decode()
  return [image.naturalWidth, image.naturalHeight]
}

async function picture(width: number, height: number): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())
}
