/**
 * Where the reader is in a paper: the issue, its edition, the page and the article that were open last. It outlives the
 * app, and a link that opens the app can change it.
 */
import { hasLastRunHung } from '../../../host/lifecycle/lastRun'
import { endsApp } from '../../../host/lifecycle/suddenEnds'
import type { FolivoxArticleMode } from '../../analytics/analyticsNames'
import { nameOnDevice } from '../../config/paperCodes'
import type { PSetup } from '../../core/Services'
import type { StartupParams } from '../../core/StartupParams'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import type { StartupStatus } from '../../store/issues/names'
import { FolivoxHelper } from '../../user/FolivoxHelper'

type Keys = typeof FolivoxHelper.SP.paper
type Key = Keys[keyof Keys]

export class NewspaperStatus {
  /** The newest issue at the last look, to see whether another one has come out. */
  lastMostRecentIssueOnServer?: string
  /** A date such as "20240305". */
  lastIssue?: string
  lastEdition?: string
  /** The page's label. */
  lastPageNumber?: string
  lastArticleId?: string
  prefEdi?: string
  accessibilityMode?: string

  // Not stored

  /** Of the article that is read aloud, or -1. */
  private lastTTSIndex = -1
  /** Of a paragraph in the open article, or of a part of one: "3.1". The first one counts as none. */
  private lastArticlePositionId = '0'
  /** How the reader has chosen to see the open article; without a choice, as its kind is shown. */
  private lastArticleMode?: FolivoxArticleMode

  private paper = ''
  private udb = ''

  async init(setup: PSetup, startupParams: StartupParams = {}): Promise<true> {
    this.paper = nameOnDevice(setup)
    this.udb = setup.udb
    this.resetLastTTSIndex()
    this.resetLastArticlePositionId()
    this.resetLastArticleMode()
    for (const key of Object.values(FolivoxHelper.SP.paper)) this[key] = await this.getValue(key)
    // It would hang or end the app again.
    if ((await hasLastRunHung()) || this.#hasEndedApp()) await this.resetLastArticleId()
    await this.#follow(FolivoxUtils.getStatusFromStartupParams(startupParams))
    return true
  }

  #hasEndedApp(): boolean {
    const { lastIssue, lastEdition, lastArticleId } = this
    return lastArticleId !== undefined && endsApp([this.paper, lastIssue, lastEdition, lastArticleId].join())
  }

  /** What a link doesn't name stays only where it still belongs. */
  async #follow({ lastIssue, lastEdition, lastPageNumber, lastArticleId }: StartupStatus): Promise<void> {
    const isOtherEdition = lastEdition !== undefined && lastEdition !== this.lastEdition
    const isOtherNewspaper = isOtherEdition || (lastIssue !== undefined && lastIssue !== this.lastIssue)
    if (isOtherEdition) await this.resetLastIssue()
    if (isOtherNewspaper) await this.resetLastPageNumber()
    if (isOtherNewspaper || (lastPageNumber && !lastArticleId)) await this.resetLastArticleId()

    if (lastIssue) this.setLastIssue(lastIssue)
    if (lastEdition) this.setLastEdition(lastEdition)
    if (lastPageNumber) this.setLastPageNumber(lastPageNumber)
    if (lastArticleId) this.setLastArticleId(lastArticleId)
  }

  /** Papers with the same readers share the preferred edition. */
  getStorageKey(key: Key): string {
    return `${key === FolivoxHelper.SP.paper.preferredEdition ? this.udb : this.paper}_${key}`
  }

  /** Doesn't wait for the store. */
  async setValue(key: Key, value: string): Promise<void> {
    this[key] = value
    FolivoxHelper.setItem(this.getStorageKey(key), value)
  }

  async getValue(key: Key): Promise<string | undefined> {
    return this[key] ?? FolivoxHelper.getItem(this.getStorageKey(key))
  }

  updateValue(key: Key, value?: string): Promise<void> {
    return value ? this.setValue(key, value) : this.removeValue(key)
  }

  async removeValue(key: Key): Promise<void> {
    this[key] = undefined
    await FolivoxHelper.removeItem(this.getStorageKey(key))
  }

  async clear(): Promise<void> {
    for (const key of Object.values(FolivoxHelper.SP.paper)) await this.removeValue(key)
  }

  setLastIssue(issue: string): Promise<void> {
    return this.setValue('lastIssue', issue)
  }
  resetLastIssue(): Promise<void> {
    return this.removeValue('lastIssue')
  }
  setLastEdition(edition: string): Promise<void> {
    return this.setValue('lastEdition', edition)
  }
  setLastPageNumber(label: string): Promise<void> {
    return this.setValue('lastPageNumber', label)
  }
  resetLastPageNumber(): Promise<void> {
    return this.removeValue('lastPageNumber')
  }
  setLastArticleId(articleId: string | number): Promise<void> {
    return this.setValue('lastArticleId', String(articleId))
  }
  resetLastArticleId(): Promise<void> {
    return this.removeValue('lastArticleId')
  }
  setLastMostRecentIssueOnServer(issue: string): Promise<void> {
    return this.setValue('lastMostRecentIssueOnServer', issue)
  }

  setLastTTSIndex(index: number): void {
    this.lastTTSIndex = index
  }
  getLastTTSIndex(): number {
    return this.lastTTSIndex
  }
  resetLastTTSIndex(): void {
    this.lastTTSIndex = -1
  }
  setLastArticlePositionId(id: string): void {
    this.lastArticlePositionId = id
  }
  getLastArticlePositionId(): string {
    return this.lastArticlePositionId
  }
  resetLastArticlePositionId(): void {
    this.lastArticlePositionId = '0'
  }
  setLastArticleMode(mode: FolivoxArticleMode): void {
    this.lastArticleMode = mode
  }
  getLastArticleMode(): FolivoxArticleMode | undefined {
    return this.lastArticleMode
  }
  resetLastArticleMode(): void {
    this.lastArticleMode = undefined
  }

  /** The reader begins anew. All at once: what is left would count for whichever issue opens next. */
  async reset(): Promise<void> {
    const place = ['lastArticleId', 'lastPageNumber', 'lastEdition', 'lastIssue'] as const
    await Promise.all(place.map(key => this.removeValue(key)))
  }
}
