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

  override toJson(): Record<string, unknown> {
    const { action } = this
    return { ...super.toJson(), action }
  }
}
