/** The items that the reader has saved. */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { getRssFavoritesConfig } from '../../../lib/news/index/RssFavoritesConfig'
import { type HideRefresh, RssBaseScreen } from './RssBaseScreen'

export class RssFavoritesScreen extends RssBaseScreen {
  #listener?: ListenerId

  override getTag(): string {
    return 'Feedora Favorites'
  }

  override didFocus(): void {
    super.didFocus()
    // Listening lasts from focus to blur, so a favorite toggled while another screen is in front
    // goes unheard here; the read right after this catches up with it.
    this.#listener = EventRegister.on('TOGGLE_FAVORITE', () => this._retrieveData())
    this._retrieveData()
  }

  override willBlur(): void {
    super.willBlur()
    // Pairs with the registration in `didFocus`. Without it each return would leave one more
    // listener behind, and after three visits a single toggle would read the list three times.
    EventRegister.rm(this.#listener)
  }

  /** Nothing is fetched: they lie on the device. */
  override async onRefresh(_priority: number, hideRefresh?: HideRefresh): Promise<void> {
    this._retrieveData()
    hideRefresh?.()
  }

  /**
   * The read is synchronous, so the items and the end of loading reach the state in one update.
   */
  _retrieveData(): void {
    this.setState({ items: getRssFavoritesConfig().getFavorites(), loading: false })
  }

  override _getEmpty(): ReactNode {
    return this._getIconView('surprise', strings('msg_empty_favorites'))
  }

  protected override _render(): ReactNode {
    return <View style={{ flex: 1 }}>{this._getComponent()}</View>
  }
}
