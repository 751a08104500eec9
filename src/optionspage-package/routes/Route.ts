/** A place that the reader can reach in the drawer or the tabs. What kind of place it is, its class tells. */

export class Route {
  /** The name by which the reader gets there. */
  private route!: string
  /** How deep it lies in the drawer. */
  private level = 0
  private routes: Route[] = []
  /** The drawer hides the routes beneath it. */
  private collapsed = true
  /** The address of a picture. */
  private icon?: string

  /** What the reader sees of it. */
  getText(): string {
    return this.route
  }
  getRoute(): string {
    return this.route
  }
  setRoute(route: string): void {
    this.route = route
  }
  getLevel(): number {
    return this.level
  }
  setLevel(level: number): void {
    this.level = level
  }
  getRoutes(): Route[] {
    return this.routes ?? []
  }
  setRoutes(routes: Route[]): void {
    this.routes = routes
  }
  isCollapsed(): boolean {
    return this.collapsed
  }
  setCollapsed(collapsed: boolean): void {
    this.collapsed = collapsed
  }
  getIcon(): string | undefined {
    return this.icon
  }
  setIcon(icon: string | undefined): void {
    this.icon = icon
  }
}
