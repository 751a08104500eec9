/** What the newsstand keeps of its own on the device. Editions and favourites are those of one paper. */
import { markOf } from '../../lib/config/paperCodes'
import { paperCopies } from '../../lib/config/paperCopies'
import { parseRecord } from '../../lib/utils/json'
import { StorageUtils } from '../../lib/utils/StorageUtils'
import type { EditionsAnswer } from '../api/API'
import type { SavedIssue } from '../container/ContainerProps'
import { log } from '../utils/log'
import type { PaperSetupConfig } from './PaperSetupConfig'

const NAMESPACE = 'userSettings'
/** Before the first picture has been measured. */
export const UNKNOWN_RATIO = 1

/** The setups of a paper's other editions have its name in front of theirs. */
export const mainPSetupOf = (pSetup: string): string => pSetup.split('-xp-')[0] ?? ''

/** Other servers can have papers of its name. */
export const isOfPaper = ({ pSetup, paper }: SavedIssue, name: string, paperMark = ''): boolean =>
  (!pSetup || mainPSetupOf(pSetup) === mainPSetupOf(name)) && (!paper || markOf(paper) === paperMark)

/** Whether there is anything to show without a network. */
export const hasStoredEditions = async (pSetup: string, paperMark = '') =>
  Boolean(await paperCopies.editions.getText(mainPSetupOf(pSetup) + paperMark))

export class UserConfig {
  /** Width by height of a first page, so that thumbnails have their size before a picture is there. */
  aspectRatio = UNKNOWN_RATIO
  /** The names of the reader's favourites. */
  selectedEditions: string[] = []
  /** The name of the one that the newsstand opens with, as the app knows it. */
  favoriteEdition = ''

  private readonly paper: string

  constructor(pSetup = '', paperMark = '') {
    this.paper = mainPSetupOf(pSetup) + paperMark
  }

  async init({ defaultSelectedEditions }: Pick<PaperSetupConfig, 'defaultSelectedEditions'>): Promise<void> {
    log.debug('Initializing user settings')
    const [selected, ratio, favorite] = await Promise.all([
      StorageUtils.getItem(NAMESPACE, keyOf(this.paper)),
      StorageUtils.getItem(NAMESPACE, 'aspectRatio'),
      StorageUtils.getItem(NAMESPACE, 'favoriteEdition'),
    ])
    // Who has removed them all wants none.
    this.selectedEditions = (selected ?? defaultSelectedEditions).split(',').filter(Boolean)
    this.aspectRatio = isRatio(Number(ratio)) ? Number(ratio) : UNKNOWN_RATIO
    this.favoriteEdition = favorite ?? ''
    log.debug('initialized without errors')
  }

  /** Adds the edition to the favourites, or takes it out. */
  addEditionToSelected(editionName: string): string[] {
    const index = this.selectedEditions.indexOf(editionName)
    if (index < 0) this.selectedEditions.push(editionName)
    else this.selectedEditions.splice(index, 1)
    StorageUtils.setItem(NAMESPACE, keyOf(this.paper), this.selectedEditions.join(','))
    return this.selectedEditions
  }

  /** The server's answer as it came. Without one the earlier stays. */
  setEditions(text?: string): void {
    if (text) paperCopies.editions.setText(this.paper, text)
  }

  /** The server's last answer: without a network the newsstand is built from it. */
  async recallEditions(): Promise<EditionsAnswer> {
    const text = await paperCopies.editions.getText(this.paper)
    if (!text) log.warning('failed to parse editions from action message')
    return parseRecord(text)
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

const keyOf = (paper: string) => `selectedEditions_${paper}`

const isRatio = (value: number) => value > 0 && Number.isFinite(value)
