/** The options page that the app draws by itself. It has no screens yet, so there is nothing to lead to or to renew. */
import type { Packages, PageMessage } from './contracts'

const VERSION = '1.0.0'

class Message implements PageMessage {
  #data?: string

  setData(data: string): void {
    this.#data = data
  }

  getData(): string | undefined {
    return this.#data
  }
}

/** Leads to an edition's issues. */
class RouteEdition {}

export const NativeOptionsPage: Packages['NativeOptionsPage'] = {
  default: () => null,
  Methods: {
    getVersion: () => VERSION,
    setFavoriteEdition() {},
    Navigation: { navigateToHome() {} },
  },
  Models: { Message, RouteEdition },
}
