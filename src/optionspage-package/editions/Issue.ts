/** One issue of one edition, as the newsstand lists it. What the server didn't tell is an empty text. */

export class Issue {
  /** A date such as "20240305". */
  private issue = ''
  /** As the app's index of issues knows it. */
  private edition = ''
  private editionLabel = ''
  /** The front page's. */
  private filename = ''
  /** When it was last changed, as the server gives it. */
  private lastClosed?: unknown
  /** Short, as it stands in the date label. */
  private dayOfWeek = ''
  private dayOfWeekComplete = ''
  private pSetup = ''
  private dateLabel = ''
  private dateLabelAccessibility = ''
  private siteDomain = ''
  /** Comes before the site domain. */
  private siteDomainCDN = ''
  private machine = ''
  private downloaded = false
  /** Only the device has it. */
  isUnlisted = false

  getIssue(): string {
    return this.issue
  }
  setIssue(issue: string): void {
    this.issue = issue
  }
  getEdition(): string {
    return this.edition
  }
  setEdition(edition: string): void {
    this.edition = edition
  }
  getEditionLabel(): string {
    return this.editionLabel
  }
  setEditionLabel(editionLabel: string): void {
    this.editionLabel = editionLabel
  }
  getFilename(): string {
    return this.filename
  }
  setFilename(filename: string): void {
    this.filename = filename
  }
  getLastClosed(): unknown {
    return this.lastClosed
  }
  setLastClosed(lastClosed: unknown): void {
    this.lastClosed = lastClosed
  }
  getDayOfWeek(): string {
    return this.dayOfWeek
  }
  setDayOfWeek(dayOfWeek: string): void {
    this.dayOfWeek = dayOfWeek
  }
  getDayOfWeekComplete(): string {
    return this.dayOfWeekComplete
  }
  setDayOfWeekComplete(dayOfWeekComplete: string): void {
    this.dayOfWeekComplete = dayOfWeekComplete
  }
  getPSetup(): string {
    return this.pSetup
  }
  setPSetup(pSetup: string): void {
    this.pSetup = pSetup
  }
  getDateLabel(): string {
    return this.dateLabel
  }
  setDateLabel(dateLabel: string): void {
    this.dateLabel = dateLabel
  }
  getDateLabelAccessibility(): string {
    return this.dateLabelAccessibility
  }
  setDateLabelAccessibility(dateLabelAccessibility: string): void {
    this.dateLabelAccessibility = dateLabelAccessibility
  }
  getSiteDomain(): string {
    return this.siteDomain
  }
  setSiteDomain(siteDomain: string): void {
    this.siteDomain = siteDomain
  }
  getSiteDomainCDN(): string {
    return this.siteDomainCDN
  }
  setSiteDomainCDN(siteDomainCDN: string): void {
    this.siteDomainCDN = siteDomainCDN
  }
  getMachine(): string {
    return this.machine
  }
  setMachine(machine: string): void {
    this.machine = machine
  }
  isDownloaded(): boolean {
    return this.downloaded
  }
  setDownloaded(downloaded: boolean): void {
    this.downloaded = downloaded
  }

  /** Whether both are the same edition of the same day. */
  equals(other: Issue | undefined): boolean {
    return other?.issue === this.issue && other.edition === this.edition
  }
}
