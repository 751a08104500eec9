/** What all sections of the settings screen have in common. */
import type { ReactElement } from 'react'
import { Toast } from '../../shared/toast/Toast'

/** The names of the app's two sides, and of the one on which it starts. */
export type SettingsLabels = { startup: string; ePaper: string; rss: string }

/** Made anew whenever the screen is drawn. */
export type SettingsSection = {
  /** Without it the section has no header. */
  label?: string
  collapsed: boolean
  collapsable: boolean
  collapse: (collapsed: boolean) => void
  /** One place for each row that there can be. Rows keep what they show by their place, so missing ones leave it empty. */
  data: readonly (ReactElement | undefined)[]
}

/** "back" leaves the settings. */
export type OnNavigation = (route: string, params?: object) => void

export abstract class SettingsBaseManager {
  collapsable = false
  collapsed = false
  updateUICallback?: () => void

  constructor(
    readonly onNavigation: OnNavigation,
    readonly labels: SettingsLabels,
  ) {}

  abstract getSettings(): SettingsSection

  setUpdateUICallback(callback: () => void): void {
    this.updateUICallback = callback
  }

  setCollapsable(collapsable: boolean): void {
    this.collapsable = collapsable
  }

  isCollapsable(): boolean {
    return this.collapsable
  }

  isCollapsed(): boolean {
    return this.collapsed
  }

  readonly setCollapsed = (collapsed: boolean): void => {
    this.collapsed = collapsed
    this.updateUI()
  }

  getCollapsedParams(): Pick<SettingsSection, 'collapsed' | 'collapsable' | 'collapse'> {
    return {
      collapsed: this.isCollapsed(),
      collapsable: this.isCollapsable(),
      collapse: this.setCollapsed,
    }
  }

  updateUI(): void {
    this.updateUICallback?.()
  }

  _displayToast(text: string): void {
    Toast.show(text, { position: 'top' })
  }
}
