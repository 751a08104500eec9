/*
 * Prints real documents in a browser and examines what the hidden frame holds at the moment of
 * printing. Before each test a new observer waits for the iframe that print adds to the body, and
 * a beforeprint listener in the frame's window stores its document in the shared variable. The
 * tests start a job, wait for that document and then check its content and what was cleaned up.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { files } from '../files/Files.ts'
import { print } from './Print.ts'

/** What lies in the hidden frame at the moment the browser prints it. */
let printed: Document | undefined
let watcher: MutationObserver

beforeEach(() => {
  printed = undefined
  watcher = new MutationObserver(changes => {
    const frame = changes
      .flatMap(({ addedNodes }) => [...addedNodes])
      .find(node => node instanceof HTMLIFrameElement)
    const watch = () =>
      frame?.contentWindow?.addEventListener('beforeprint', () => {
        // The reference outlasts the frame: after afterprint has removed it, contentDocument would
        // be null.
        printed = frame.contentDocument ?? undefined
      })
    // print sets its own onload before it adds the frame, so that handler was registered first. A
    // capturing listener on the frame still runs ahead of it, so beforeprint is watched before
    // print can go on.
    frame?.addEventListener('load', watch, { capture: true })
  })
  watcher.observe(document.body, { childList: true })
})

afterEach(() => watcher.disconnect())

test('prints a document in the asked format, runs none of its scripts, and leaves nothing behind', async () => {
  const title = document.title
  const html = '<!doctype html><title>x</title><p>River</p><script>document.body.textContent = "ran"</script>'
  expect(await print.print({ name: 'Monday_3', html, letter: true, landscape: true })).toBe('Monday_3')
  await vi.waitFor(() => expect(printed?.title).toBe('Monday_3'))
  // Had the script run, it would have replaced the paragraph with "ran".
  expect(printed?.querySelector('p')?.textContent).toBe('River')
  const rules = [...(printed?.styleSheets ?? [])].flatMap(sheet => [...sheet.cssRules])
  expect(rules.map(rule => rule.cssText)).toContain('@page { size: letter landscape; }')

  // Cleaning up depends on this event. If the browser has already sent it, the frame is gone,
  // defaultView is null and nothing is dispatched.
  printed?.defaultView?.dispatchEvent(new Event('afterprint'))
  expect(document.querySelector('iframe')).toBeNull()
  expect(document.title).toBe(title)
})

test('prints each page of a PDF on the device as a picture', async () => {
  await files.write('/documents/page.pdf', twoPages())
  await print.print({ name: 'page', document: '/documents/page.pdf' })
  await vi.waitFor(() => expect(printed).toBeDefined())
  const pictures = [...(printed?.images ?? [])]
  // At 200 dots to 72 points, pages 72 and 144 points wide become 200 and 400 pixels.
  expect(pictures.map(picture => picture.naturalWidth)).toEqual([200, 400])
  expect(await files.list(files.directories.temporary)).toEqual([])
})

test('prints a page from the web, whose links still lead to its server', async () => {
  const address = `${inject('paper')}/test/text?text=${encodeURIComponent('<a href="/more">More</a>')}`
  await print.print({ name: 'page', document: address })
  // The frame has no address of its own, so without the base element the link would lead to the
  // app's origin.
  await vi.waitFor(() => expect(printed?.links[0]?.href).toBe(`${inject('paper')}/more`))
})

test('an error page is not printed', async () => {
  const address = `${inject('paper')}/test/text?text=broken&status=500`
  await expect(print.print({ name: 'page', document: address })).rejects.toThrow('status 500')
  // The error's body was downloaded before its status was checked, so it has to be deleted on
  // failure, too.
  expect(await files.list(files.directories.temporary)).toEqual([])
})

function twoPages(): string {
  const pages = [72, 144].map(width => `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${width} 100] >>`)
  // Numbers follow the order here: 1 is the catalog, 2 the page tree, 3 and 4 the pages. The
  // references count on it.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R 4 0 R] /Count 2 >>',
    ...pages,
  ]
  return `%PDF-1.4\n${objects.map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`).join('')}
    trailer\n<< /Size 5 /Root 1 0 R >>\n%%EOF`
}
