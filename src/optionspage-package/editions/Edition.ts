/** An edition of the paper, or a folder of editions. */
import { Publication } from './Publication'

export class Edition extends Publication {
  private label!: string
  /** The editions in it: with any, this one is a folder. */
  private group: Edition[] = []
  /** The address of a picture. */
  private icon?: string
  /** Only the device knows it. */
  isUnlisted = false

  getLabel(): string {
    return this.label
  }
  setLabel(label: string): void {
    this.label = label
  }
  getGroup(): Edition[] {
    return this.group ?? []
  }
  setGroup(group: Edition[]): void {
    this.group = group
  }
  getIcon(): string | undefined {
    return this.icon
  }
  setIcon(icon: string | undefined): void {
    this.icon = icon
  }

  /** Only those directly in it count. */
  hasChild(edition: Edition): boolean {
    return this.getGroup().some(child => child.getName() === edition.getName())
  }
}
