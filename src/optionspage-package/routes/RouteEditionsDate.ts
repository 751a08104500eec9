import { RouteEdition } from './RouteEdition'

/** All that came out on one day. */
export class RouteEditionsDate extends RouteEdition {
  /** The day to open on: 0 is the newest with an issue of the main editions, 1 the one before. */
  private issueDayIndex = 0
  /** The reader can choose no other day. */
  private fixed = true

  getIssueDayIndex(): number {
    return this.issueDayIndex
  }
  setIssueDayIndex(issueDayIndex: number): void {
    this.issueDayIndex = issueDayIndex
  }
  isFixed(): boolean {
    return this.fixed
  }
  setFixed(fixed: boolean): void {
    this.fixed = fixed
  }
}
