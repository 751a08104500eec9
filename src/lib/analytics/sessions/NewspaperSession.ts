/** A session with one issue of the printed edition. */
import type { Report } from '../customDimensions'
import { Session } from './Session'

export class NewspaperSession extends Session {
  constructor(
    readonly paper: string,
    readonly edition: string,
    readonly issue: string,
    ...session: ConstructorParameters<typeof Session>
  ) {
    super(...session)
  }

  getPaperInfo(): { paper: string; edition: string; issue: string } {
    const { paper, edition, issue } = this
    return { paper, edition, issue }
  }

  override getFullReport(): Report {
    // The first download counts, later ones don't change the speed. Without a speed, or with 0,
    // the report has no `downloadSpeed`.
    const { speed } = this.actions.find(({ name }) => name === 'download_db')?.params ?? {}
    return {
      ...super.getFullReport(),
      ...this.getPaperInfo(),
      ...(speed ? { downloadSpeed: speed } : {}),
    }
  }

  /**
   * `parse` in NewspaperSessionManager reads these three names back, so they must stay the same on
   * both sides.
   */
  override storedFields(): Report {
    return { ...this.getPaperInfo(), ...super.storedFields() }
  }
}
