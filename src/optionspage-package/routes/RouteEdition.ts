import type { Edition } from '../editions/Edition'
import { RouteLabeled } from './RouteLabeled'

/** The issues of an edition, or the editions of a folder. */
export class RouteEdition extends RouteLabeled {
  private edition!: Edition

  getEdition(): Edition {
    return this.edition
  }
  setEdition(edition: Edition): void {
    this.edition = edition
  }
}
