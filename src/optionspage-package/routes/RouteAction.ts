import { RouteLabeled } from './RouteLabeled'

/** Something that the host does. */
export class RouteAction extends RouteLabeled {
  private action!: string

  getAction(): string {
    return this.action
  }
  setAction(action: string): void {
    this.action = action
  }
}
