/** The system's print dialog. */
import { localImages } from '../images/LocalImages.ts'
import { placeOf } from '../launch/sites.ts'
import { printableDocument } from './printableDocument.ts'

export type PrintJob = { name: string; landscape?: boolean; letter?: boolean } & (
  | { html: string }
  /** A document's path on the device, or its address. */
  | { document: string }
)

export interface Print {
  /** The job's name; a browser doesn't tell whether the person cancelled. */
  print(job: PrintJob): Promise<string>
}

export const print: Print = {
  async print(job) {
    const html =
      'html' in job ? await localImages.embed(job.html) : await printableDocument(placeOf(job.document))
    const frame = await loadFrame(html)
    const page = frame.contentWindow as Window
    const ownTitle = document.title

    const format = page.document.createElement('style')
    format.textContent = `@page { size: ${job.letter ? 'letter' : 'A4'} ${job.landscape ? 'landscape' : 'portrait'} }`
    page.document.head.append(format)

    page.addEventListener('afterprint', () => {
      frame.remove()
      document.title = ownTitle
    })
    // Browsers propose the app's own title as the name of the job and of a PDF made from it.
    page.document.title = document.title = job.name
    page.print()
    return job.name
  },
}

/** Scripts of the document don't run: it has the app's own origin, without which the app could not print it. */
async function loadFrame(html: string): Promise<HTMLIFrameElement> {
  const frame = document.createElement('iframe')
  frame.sandbox.add('allow-same-origin', 'allow-modals')
  frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0; visibility: hidden'
  frame.srcdoc = html
  await new Promise(resolve => {
    frame.onload = resolve
    document.body.append(frame)
  })
  await frame.contentDocument?.fonts.ready
  return frame
}
