/** What the reader does with the printed edition in one go, for the paper's reports. */
export class NewspaperSessionManager {
  /** Ends the session and sends its report if the paper wants one. */
  static async flushActiveSession(): Promise<void> {}

  /** The path of a JSON file; nothing when there is no session. */
  static async storeActiveSessionToFile(): Promise<string | undefined> {
    return undefined
  }
}
