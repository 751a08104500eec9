import { Route } from './Route'

/** The newsstand: its routes are tabs. */
export class RouteTabs extends Route {
  /** The tab to begin with; the first one unless it is set. */
  private initialRouteName?: string

  constructor(private label: string) {
    super()
  }

  getInitialRouteName(): string | undefined {
    return this.initialRouteName
  }
  setInitialRouteName(initialRouteName: string | undefined): void {
    this.initialRouteName = initialRouteName
  }

  override getText(): string {
    return this.label
  }
  getLabel(): string {
    return this.label
  }
}
