import { Route } from './Route'

/** A title in the drawer. */
export class RouteHeader extends Route {
  constructor(private header: string) {
    super()
  }

  override getText(): string {
    return this.header
  }
  getHeader(): string {
    return this.header
  }
}
