/**
 * The papers that the reader has opened, and the one on which the app will start again. Changes are in memory at once;
 * operations resolve when the store has them too.
 */
import { FolivoxUtils } from '../store/FolivoxUtils'
import { StringUtils } from '../utils/StringUtils'
import { isTrustedServer } from '../utils/trustedServer'
import { Publication, type PublicationParams } from './Publication'
import { PublicationsHelper } from './PublicationsHelper'

const CURRENT = PublicationsHelper.SP.keys.current

export class PublicationsManager {
  publications: Publication[] = []
  currentPublication?: Publication
  #firstLoad?: Promise<void>

  /** From then on it is known which servers the reader's papers have. */
  whenLoaded(): Promise<void> {
    this.#firstLoad ??= this.load()
    return this.#firstLoad
  }

  async load(): Promise<void> {
    const { [CURRENT]: current, ...stored } = await PublicationsHelper.getAllItems()
    this.publications = Object.values(stored).map(PublicationsManager.parsePublication)
    this.currentPublication = this.getPublication(current)
  }

  getPublications(): Publication[] {
    return this.publications
  }

  getPublication(pSetup?: string): Publication | undefined {
    return this.publications.find(({ psetup }) => psetup === pSetup)
  }

  /** An extra paper of the setup. */
  getXPaperPublication(pSetup: string): Publication | undefined {
    return this.publications.find(({ psetup }) => {
      const { mainpSetup, xpSetup } = FolivoxUtils.parseXpSetup(psetup)
      return mainpSetup === pSetup && xpSetup !== undefined
    })
  }

  getCurrentPublication(): Publication | undefined {
    return this.currentPublication
  }

  /** A new one needs its server. Those whose servers aren't trusted yet are not trusted for being stored. */
  async addPublication(params: PublicationParams): Promise<Publication | undefined> {
    const { pSetup, machine } = params
    if (!pSetup) return undefined
    const known = this.getPublication(pSetup)
    if (known || !machine) return known
    const publication = new Publication({ ...params, stranger: !isTrustedServer(machine) })
    this.publications.push(publication)
    await this.storePublication(publication)
    return publication
  }

  /** False without a name; an unknown one is a success. */
  async deletePublication(pSetup?: string): Promise<boolean> {
    if (!pSetup) return false
    this.publications = this.publications.filter(({ psetup }) => psetup !== pSetup)
    const removals = [PublicationsHelper.removeItem(PublicationsHelper.keyOf(pSetup))]
    if (this.currentPublication?.psetup === pSetup) {
      this.currentPublication = undefined
      removals.push(PublicationsHelper.removeItem(CURRENT))
    }
    await Promise.all(removals)
    return true
  }

  storePublication(publication: Publication): Promise<void> {
    return PublicationsHelper.setItem(PublicationsHelper.keyOf(publication.psetup), publication.toString())
  }

  /** Of a main paper and its extra papers only the one opened last is kept. Once external, always external. */
  async setCurrentPublication(params: PublicationParams): Promise<boolean> {
    const { pSetup, machine, external } = params
    if (!pSetup) return false

    const known = this.getPublication(pSetup)
    if (!known && machine) {
      const relative = this.findRelative(pSetup)
      // First of all: the other one may be why the server is trusted.
      this.addPublication(params)
      this.deletePublication(relative?.psetup)
    }
    if (known && external) {
      known.external = true
      this.storePublication(known)
    }
    this.currentPublication = this.getPublication(pSetup)
    // The store keeps the order of the calls: with this one all are done.
    await PublicationsHelper.setItem(CURRENT, pSetup)
    return true
  }

  /** Earlier versions of the app stored fewer values. */
  static parsePublication(rawPublication: string): Publication {
    const [pSetup, machine, name, st, icon, paper, xpaper, external, stranger] = rawPublication
      .split(',')
      .map(StringUtils.decodeURIComponent)
    const flags = { external: external === 'true', stranger: stranger === 'true' }
    return new Publication({ pSetup, machine, name, st, icon, paper, xpaper, ...flags })
  }

  private findRelative(pSetup: string): Publication | undefined {
    const { mainpSetup, xpSetup } = FolivoxUtils.parseXpSetup(pSetup)
    return xpSetup === undefined ? this.getXPaperPublication(pSetup) : this.getPublication(mainpSetup)
  }
}
