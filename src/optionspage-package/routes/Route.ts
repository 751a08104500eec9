/** A place that the reader can reach in the drawer or the tabs. What kind of place it is, its class tells. */

export class Route {
  /** The name by which the reader gets there. */
  private route!: string
  /** How deep it lies in the drawer. */
  private level = 0
  /** The name of the route above. */
  private parent = ''
  private routes: Route[] = []
  /** The drawer hides the routes beneath it. */
  private collapsed = true
  /** The address of a picture. */
  private icon?: string
  private visibleIfLoggedIn?: unknown

  /** What the reader sees of it. */
  getText(): string {
    return this.route
  }
  hasChildren(): boolean {
    return this.getRoutes().length > 0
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
  getParent(): string {
    return this.parent
  }
  setParent(parent: string): void {
    this.parent = parent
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
  isVisibleIfLoggedIn(): unknown {
    return this.visibleIfLoggedIn
  }
  setVisibleIfLoggedIn(visibleIfLoggedIn: unknown): void {
    this.visibleIfLoggedIn = visibleIfLoggedIn
  }

  toJson(): Record<string, unknown> {
    const { route, level, parent, collapsed, icon, visibleIfLoggedIn } = this
    return { route, level, parent, collapsed, icon, visibleIfLoggedIn }
  }
}
