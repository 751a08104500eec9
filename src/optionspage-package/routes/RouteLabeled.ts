import { Route } from './Route'

/** A line of the drawer, or a tab, with a text of its own. */
export class RouteLabeled extends Route {
  private label!: string

  getLabel(): string {
    return this.label
  }
  setLabel(label: string): void {
    this.label = label
  }

  override getText(): string {
    return this.label
  }
}
