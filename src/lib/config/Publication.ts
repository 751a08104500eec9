/** A paper that the reader has opened, as it is stored and as the publications page gets it. */

export type PublicationParams = {
  pSetup?: string
  machine?: string
  name?: string
  /** The country or state. */
  st?: string
  /** An address. */
  icon?: string
  paper?: string
  xpaper?: string
  external?: boolean
  stranger?: boolean
  named?: boolean
}

export class Publication {
  readonly psetup: string
  machine: string
  readonly name: string
  readonly country: string
  readonly iconURL: string
  readonly paper: string
  readonly xpaper: string
  /** Opened from outside the app's own list of setups. */
  external: boolean
  /** A link or a page has named its server, which gets none of the logins that are stored for others. */
  readonly stranger: boolean
  /** The reader's own paper has named it, or the page on which he chooses papers. */
  named: boolean

  constructor(params: PublicationParams & { psetup?: string }) {
    this.psetup = params.pSetup ?? params.psetup ?? ''
    this.machine = params.machine ?? ''
    this.name = params.name ?? ''
    this.country = params.st ?? ''
    this.iconURL = params.icon ?? ''
    this.paper = params.paper ?? ''
    this.xpaper = params.xpaper ?? ''
    this.external = params.external ?? false
    this.stranger = params.stranger ?? false
    this.named = params.named ?? false
  }

  getMachine(): string {
    return this.machine
  }

  isExternal(): boolean {
    return this.external
  }

  toString(): string {
    const { psetup, machine, name, country, iconURL, paper, xpaper, external, stranger, named } = this
    const flags = [external, ...(stranger ? [stranger] : []), ...(stranger && named ? [named] : [])]
    return [psetup, machine, name, country, iconURL, paper, xpaper, ...flags]
      .map(encodeURIComponent)
      .join(',')
  }
}
