/** Which buttons the printed edition's toolbar and footer show. */
import { FolivoxAJAX } from '../../../lib/core/FolivoxAJAX'
import { getFolivoxConfig } from '../../../lib/core/Services'

export type EpaperLayoutType = 0 | 1 | 2 | 3

/** A button of the toolbar. */
export type LayoutButton = {
  /** Of the icon: its font, and its name there or its address. */
  getLibrary(): string
  getIcon(): string
}

export class EpaperLayoutConfig {
  static readonly Type = { normal: 0, lite: 1, hybrid: 2, hybridLite: 3 } as const

  /** The layout as the server sent it; empty until `init`. */
  layout: unknown = {}

  /** Nothing for an action that no button has. */
  getIconByAction(_action: string): LayoutButton | undefined {
    return undefined
  }

  /** With `fromRemote` the paper's server is asked first, and its answer kept; otherwise the kept one serves. */
  async init(
    pSetup: string,
    _type: EpaperLayoutType,
    fromRemote: boolean,
    _fromPublicationsPage = false,
  ): Promise<void> {
    const fetched = fromRemote ? await fetchLayout() : undefined
    if (fetched) getFolivoxConfig().setLayout(pSetup, fetched)
    this.layout = fetched ?? (await getFolivoxConfig().getLayout(pSetup)) ?? {}
  }
}

async function fetchLayout(): Promise<object | undefined> {
  try {
    const { data } = await FolivoxAJAX.getEpaperLayoutConfig()
    return typeof data === 'object' && data ? data : undefined
  } catch {
    return undefined
  }
}
