import { RouteLabeled } from './RouteLabeled'

/** A web page. */
export class RouteUrl extends RouteLabeled {
  private url!: string
  /** "_blank" opens it outside the newsstand. */
  private target = ''

  getUrl(): string {
    return this.url
  }
  setUrl(url: string): void {
    this.url = url
  }
  getTarget(): string {
    return this.target
  }
  setTarget(target: string): void {
    this.target = target
  }
}
