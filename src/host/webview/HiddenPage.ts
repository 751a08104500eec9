/** A page that nobody sees. Its scripts work for the app, but reach nothing of it. */
import { DocumentFrame } from './DocumentFrame.ts'
import { frameContent } from './frameContent.ts'
import { policyOf } from './rights.ts'

const ignore = () => {}

/** Without a width the text would come late. */
const PLACE = 'position:fixed;width:1px;height:1px;bottom:0;opacity:0;pointer-events:none'
const KIND = 'hiddenText'

export class HiddenPage {
  readonly #place = document.createElement('div')
  readonly #frame: DocumentFrame
  /** Its own scripts have run. Without a network that may never be. */
  readonly whenLoaded: Promise<void>

  constructor(html: Promise<string>) {
    let tellLoaded = ignore
    const loaded = new Promise<void>(resolve => {
      tellLoaded = resolve
    })
    const rights = { kind: KIND, policy: policyOf(KIND, {}) } as const
    const settings = { label: '', earlyScripts: [], lateScripts: [], scrolls: false, ...rights }
    this.#frame = new DocumentFrame('about:blank', settings, {
      onLoaded: () => tellLoaded(),
      onReplaced: ignore,
      onProgress: ignore,
      onFailed: ignore,
      onRefused: ignore,
      onText: ignore,
      onLeave: ignore,
    })
    this.#place.style.cssText = PLACE
    this.#place.inert = true
    document.body.append(this.#place)
    this.whenLoaded = this.#show(html).then(() => loaded)
  }

  async #show(html: Promise<string>): Promise<void> {
    this.#frame.show(this.#place, await frameContent({ html: await html, folders: [] }, []))
  }

  /** As soon as it is there, in the order of the calls. */
  run(script: string): void {
    this.#frame.order({ type: 'run', script })
  }

  close(): void {
    this.#frame.close()
    this.#place.remove()
  }
}
