/**
 * What the newsstand lists with issues of its own: an edition, or a special section. Names that hold "---" belong to those
 * whose issues come only when somebody asks for them.
 */
import type { Issue } from './Issue'

const LAZY = '---'

export class Publication {
  /** The key in the server's answer, with the ending of names whose issues are asked for later. */
  private name!: string
  /** Newest first. */
  private issues: Issue[] = []
  /** An insert: on the page of one day it stands beside the main issue. */
  private isShortcutEdition = false
  /** Readers choose their favourites among these. */
  private isSecondaryEdition = false
  /** Shown on days that have no insert. */
  private isPlaceholderEdition = false
  /** Of the paper that the newsstand is opened for. */
  private isMainEdition = false
  private pSetup?: string
  /** Its issues are asked for when the reader opens it. */
  private lazy = false
  /** Keeps its place among editions that are sorted by name. */
  private forcePosition = false

  getName(): string {
    return this.name
  }
  setName(name: string): void {
    this.name = name
  }
  /** That of its issues. */
  getBaseName(): string {
    return this.name.split(LAZY)[0] ?? ''
  }
  getIssues(): Issue[] {
    return this.issues ?? []
  }
  setIssues(issues: Issue[]): void {
    this.issues = issues
  }
  isShortcut(): boolean {
    return this.isShortcutEdition
  }
  setIsShortcut(isShortcutEdition: boolean): void {
    this.isShortcutEdition = isShortcutEdition
  }
  isSecondary(): boolean {
    return this.isSecondaryEdition
  }
  setIsSecondary(isSecondaryEdition: boolean): void {
    this.isSecondaryEdition = isSecondaryEdition
  }
  isPlaceholder(): boolean {
    return this.isPlaceholderEdition
  }
  setIsPlaceholder(isPlaceholderEdition: boolean): void {
    this.isPlaceholderEdition = isPlaceholderEdition
  }
  isMain(): boolean {
    return this.isMainEdition
  }
  setIsMain(isMainEdition: boolean): void {
    this.isMainEdition = isMainEdition
  }
  getPSetup(): string | undefined {
    return this.pSetup
  }
  setPSetup(pSetup: string | undefined): void {
    this.pSetup = pSetup
  }
  isLazy(): boolean {
    return this.lazy
  }
  setLazy(lazy: boolean): void {
    this.lazy = lazy
  }
  isForcePosition(): boolean {
    return this.forcePosition
  }
  setForcePosition(forcePosition: boolean): void {
    this.forcePosition = forcePosition
  }
}
