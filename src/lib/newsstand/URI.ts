/** An address taken apart. As "local://" links, web pages send the app commands: the domain is the command's name. */
import type { QueryMap } from '../utils/strings/addresses'

export class URI {
  private url!: URL
  private params!: QueryMap
  private port!: string
  private domain!: string
  private protocol!: string

  /** Fails for what is no address. */
  parse(address: string): void {
    const url = new URL(address)
    this.url = url
    this.params = Object.fromEntries(url.searchParams)
    this.port = url.port
    this.protocol = url.protocol
    // Older browsers find no host in an address with a scheme of its own.
    this.domain = url.hostname || (address.match(/^\w+:\/\/([^/?#:]+)/)?.[1] ?? '')
  }

  getParams(): QueryMap {
    return this.params
  }
  /** Empty for the usual port of the protocol. */
  getPort(): string {
    return this.port
  }
  getDomain(): string {
    return this.domain
  }
  /** With its colon. */
  getProtocol(): string {
    return this.protocol
  }
  getURL(): URL {
    return this.url
  }
}
