/** What the newsstand keeps of its own on the device, for all papers alike. */
import { isRecord, parseJson } from '../../lib/utils/json'
import { StorageUtils } from '../../lib/utils/StorageUtils'
import type { EditionsAnswer } from '../api/API'
import { log } from '../utils/log'
import type { PaperSetupConfig } from './PaperSetupConfig'

const NAMESPACE = 'userSettings'
/** Before the first picture has been measured. */
export const UNKNOWN_RATIO = 1

/** Whether there is anything to show without a network. */
export const hasStoredEditions = async () => Boolean(await StorageUtils.getItem(NAMESPACE, 'editions'))

export class UserConfig {
  /** The server's last answer: the newsstand is built from it without a network. */
  editions?: EditionsAnswer
  /** Width by height of a first page, so that thumbnails have their size before a picture is there. */
  aspectRatio = UNKNOWN_RATIO
  /** The names of the reader's favourites. */
  selectedEditions: string[] = []
  /** The name of the one that the newsstand opens with. */
  favoriteEdition = ''

  async init({ defaultSelectedEditions }: Pick<PaperSetupConfig, 'defaultSelectedEditions'>): Promise<void> {
    log.debug('Initializing user settings')
    const [selected, editions, ratio, favorite] = await Promise.all(
      ['selectedEditions', 'editions', 'aspectRatio', 'favoriteEdition'].map(key =>
        StorageUtils.getItem(NAMESPACE, key),
      ),
    )
    this.selectedEditions = (selected || defaultSelectedEditions).split(',').filter(Boolean)
    const answer = parseJson(editions)
    this.editions = isRecord(answer) ? answer : undefined
    if (!this.editions) log.warning('failed to parse editions from action message')
    this.aspectRatio = isRatio(Number(ratio)) ? Number(ratio) : UNKNOWN_RATIO
    this.favoriteEdition = favorite ?? ''
    log.debug('initialized without errors')
  }

  /** Adds the edition to the favourites, or takes it out. */
  addEditionToSelected(editionName: string): string[] {
    const index = this.selectedEditions.indexOf(editionName)
    if (index < 0) this.selectedEditions.push(editionName)
    else this.selectedEditions.splice(index, 1)
    StorageUtils.setItem(NAMESPACE, 'selectedEditions', this.selectedEditions.join(','))
    return this.selectedEditions
  }

  /** Without an answer the earlier one stays. */
  setEditions(editions?: EditionsAnswer): void {
    if (!editions) return
    this.editions = editions
    StorageUtils.setItem(NAMESPACE, 'editions', editions)
  }

  /** A picture without a size has none. */
  setAspectRatio(aspectRatio: number): void {
    if (!isRatio(aspectRatio)) return
    this.aspectRatio = aspectRatio
    StorageUtils.setItem(NAMESPACE, 'aspectRatio', aspectRatio)
  }

  setFavoriteEdition(favoriteEdition = ''): void {
    this.favoriteEdition = favoriteEdition
    StorageUtils.setItem(NAMESPACE, 'favoriteEdition', favoriteEdition)
  }
}

const isRatio = (value: number) => value > 0 && Number.isFinite(value)
