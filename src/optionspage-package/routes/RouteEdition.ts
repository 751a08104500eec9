import type { Edition } from '../editions/Edition'
import { Route } from './Route'

/** The issues of an edition, or the editions of a folder. */
export class RouteEdition extends Route {
  private edition!: Edition
  private label!: string

  getEdition(): Edition {
    return this.edition
  }
  setEdition(edition: Edition): void {
    this.edition = edition
  }
  getLabel(): string {
    return this.label
  }
  setLabel(label: string): void {
    this.label = label
  }

  override getText(): string {
    return this.label
  }

  override toJson(): Record<string, unknown> {
    const { edition, label } = this
    return { ...super.toJson(), edition, label }
  }
}
