/** Builds the trackers that the paper has configured. */
export async function initAnalytics(): Promise<void> {}

/** A step of a login, such as "logged". */
export function sendFolivoxLoginEvent(_action: string): void {}

/** The database of an issue has come; `speed` in kilobits per second when it could be measured. */
export function sendFolivoxDownloadIpaddb(
  _paper: string,
  _issue: string,
  _edition: string,
  _speed?: number,
): void {}

/** The reader came back to the app, or left it. */
export function trackEnterForeground(): void {}
export function trackEnterBackground(): void {}

/** A screen has come into view. */
export function trackCustomFirebaseScreen(
  _screenName: string,
  _pagePath = '',
  _params: Record<string, unknown> = {},
): void {}

/** Something that the reader has done. */
export function trackCustomFirebaseEvent(_name: string, _params: Record<string, unknown> = {}): void {}

/** What the paper wants to know with each event. */
export function mapParamsToFirebaseCustomDimensions(): Record<string, unknown> {
  return {}
}

export const Analytics = {
  /** Each time one of the app's two sides opens: it may count on a site of its own. */
  initMatomo(): void {},
  initMatomoTracker(): void {},
  trackStartup(): void {},
  /** The reader's answer to the system's question about tracking. */
  trackATTPermission(_choice: string): void {},
  /** Builds the trackers anew for the paper that is being read. */
  async updateAnalytics(): Promise<void> {},
  /** After a login or a logout the trackers know the reader by another number. */
  async sendExternalIdToAnalytics(): Promise<void> {},
}
