/**
 * The papers that the reader has opened, and the one on which the app will start again. Changes are in memory at once;
 * operations resolve when the store has them too.
 */
import { once } from 'es-toolkit'
import { StringUtils } from '../utils/StringUtils'
import { isTrustedServer, originOf, readersServers } from '../utils/trustedServer'
import { parseXpSetup } from './extraPapers'
import { Publication, type PublicationParams } from './Publication'
import { PublicationsHelper } from './PublicationsHelper'

/** Characters. Those of papers have some hundred. */
const LONGEST = 10_000

export class PublicationsManager {
  publications: Publication[] = []
  currentPublication?: Publication
  /** On which the app starts again, by the name in the store. */
  #choice?: string
  #firstLoad?: Promise<void>

  /** From then on it is known which servers the reader's papers have. */
  whenLoaded(): Promise<void> {
    this.#firstLoad ??= this.load()
    return this.#firstLoad
  }

  async load(): Promise<void> {
    const { [PublicationsHelper.SP.keys.current]: current, ...stored } =
      await PublicationsHelper.getAllItems()
    this.#choice = current
    this.publications = Object.values(stored).map(PublicationsManager.parsePublication)
    const isCurrent = (one: Publication) => PublicationsHelper.keyOf(one) === current
    this.currentPublication = this.publications.find(isCurrent) ?? this.getPublication(current)
  }

  getPublications(): Publication[] {
    return this.publications
  }

  /** Any server can claim any name: each stranger's publication stands beside those of trusted servers. */
  getPublication(pSetup?: string, machine?: string): Publication | undefined {
    const named = this.publications.filter(({ psetup }) => psetup === pSetup)
    return machine ? named.find(one => isFrom(one, machine)) : (named.find(one => !one.stranger) ?? named[0])
  }

  /** An extra paper of the setup. */
  getXPaperPublication(pSetup: string, machine?: string): Publication | undefined {
    return this.publications.find(one => {
      const { mainpSetup, xpSetup } = parseXpSetup(one.psetup)
      return mainpSetup === pSetup && xpSetup !== undefined && (!machine || isFrom(one, machine))
    })
  }

  getCurrentPublication(): Publication | undefined {
    return this.currentPublication
  }

  /** On which the app starts again, whatever is open. */
  getChosenPublication(): Publication | undefined {
    return this.publications.find(one => PublicationsHelper.keyOf(one) === this.#choice)
  }

  /** A new one needs its server. Those whose servers aren't trusted yet are not trusted for being stored. */
  async addPublication(params: PublicationParams): Promise<Publication | undefined> {
    const { pSetup, machine } = params
    if (!pSetup) return undefined
    const known = this.getPublication(pSetup, machine)
    if (known && params.named && !known.named) {
      known.named = true
      await this.storePublication(known)
    }
    if (known || !machine) return known
    const publication = new Publication({ ...params, stranger: !isTrustedServer(machine) })
    this.publications.push(publication)
    await this.storePublication(publication)
    return publication
  }

  /** False without a name; an unknown one is a success. Without a server all of that name go. */
  async deletePublication(pSetup?: string, machine?: string): Promise<boolean> {
    if (!pSetup) return false
    const deleted = this.publications.filter(
      one => one.psetup === pSetup && (!machine || isFrom(one, machine)),
    )
    this.publications = this.publications.filter(one => !deleted.includes(one))
    const outdated: string[] = deleted.map(PublicationsHelper.keyOf)
    if (this.currentPublication && deleted.includes(this.currentPublication))
      this.currentPublication = undefined
    if (this.#choice && outdated.includes(this.#choice)) {
      this.#choice = undefined
      outdated.push(PublicationsHelper.SP.keys.current)
    }
    await Promise.all(outdated.map(PublicationsHelper.removeItem))
    return true
  }

  /** Each start reads them all: a stranger can send names of any length. */
  async storePublication(publication: Publication): Promise<void> {
    const text = publication.toString()
    if (text.length > LONGEST) return
    await PublicationsHelper.setItem(PublicationsHelper.keyOf(publication), text)
  }

  /** Of a main paper and its extra papers only the one opened last is kept. Once external, always external. */
  async setCurrentPublication(params: PublicationParams): Promise<boolean> {
    const { pSetup, machine, external, named } = params
    if (!pSetup) return false

    const known = this.getPublication(pSetup, machine)
    let isOfChoice = false
    if (!known && machine) {
      const relative = this.findRelative(pSetup, machine)
      isOfChoice = relative !== undefined && relative === this.getChosenPublication()
      // First of all: the other one may be why the server is trusted.
      this.addPublication({ ...params, named: named || relative?.named })
      this.deletePublication(relative?.psetup, relative?.machine)
    }
    if (known && (external || named || (machine && known.machine !== machine))) {
      known.external ||= external ?? false
      known.named ||= named ?? false
      // The server that was chosen last
      known.machine = machine || known.machine
      this.storePublication(known)
    }
    this.currentPublication = this.getPublication(pSetup, machine)
    // Links and pages lead to strangers.
    if (isOfChoice || !this.currentPublication?.stranger) await this.keepChoice(pSetup)
    return true
  }

  /** The reader himself has chosen the open one: the app starts on it again. */
  async keepChoice(pSetup = ''): Promise<void> {
    this.#choice = this.currentPublication ? PublicationsHelper.keyOf(this.currentPublication) : pSetup
    // The store keeps the order of the calls: with this one all are done.
    await PublicationsHelper.setItem(PublicationsHelper.SP.keys.current, this.#choice)
  }

  static parsePublication(rawPublication: string): Publication {
    const [pSetup, machine, name, st, icon, paper, xpaper, ...flagTexts] = rawPublication
      .split(',')
      .map(StringUtils.decodeURIComponent)
    const [external, stranger, named] = flagTexts.map(text => text === 'true')
    const flags = { external, stranger, named }
    return new Publication({ pSetup, machine, name, st, icon, paper, xpaper, ...flags })
  }

  private findRelative(pSetup: string, machine: string): Publication | undefined {
    const { mainpSetup, xpSetup } = parseXpSetup(pSetup)
    return xpSetup === undefined
      ? this.getXPaperPublication(pSetup, machine)
      : this.getPublication(mainpSetup, machine)
  }
}

export const getPublicationsManager = once(() => {
  const manager = new PublicationsManager()
  readersServers.list = () => manager.publications.filter(one => !one.stranger).map(one => one.machine)
  readersServers.named = () => manager.publications.filter(one => one.named).map(one => one.machine)
  return manager
})

export const loadPublications = (): Promise<void> => getPublicationsManager().load()
export const getCurrentPublication = (): Publication | undefined =>
  getPublicationsManager().getCurrentPublication()

/** A paper can move from one trusted server to another. */
function isFrom({ machine, stranger }: Publication, server: string): boolean {
  return originOf(machine) === originOf(server) || (!stranger && isTrustedServer(server))
}
