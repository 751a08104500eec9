/** The reader's own list: all that is new in the categories of his choice. Until he has made one, he is asked for it. */
import { isEqual } from 'es-toolkit'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { HintKeys } from '../../../../lib/core/HintKeys'
import { getRssIndex, getUserSettings } from '../../../../lib/core/Services'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'
import { chosenCategories } from '../../../../lib/news/index/chosenCategories'
import { getEpaperLabel } from '../../../../lib/news/index/drawerRoutes'
import { getAdsPatter } from '../../../../lib/news/index/drawerTree'
import { NavigationUtils } from '../../../../lib/news/index/NavigationUtils'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { Logger } from '../../../../lib/utils/Logger'
import { FontText } from '../../../shared/css/FontText'
import { Hint } from '../../../shared/hint/Hint'
import { VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { FooterContext } from '../../footer/FooterContext'
import { RSS_HEADER_HEIGHT } from '../../layouts/rssBaseStyle'
import type { RssBaseScreenProps } from '../RssBaseScreen'
import { RssNewsScreen, type ShowList } from '../RssNewsScreen'
import { keptChance, placeAds } from './adPlaces'
import { MyHomeConfigButton } from './MyHomeConfigButton'
import { RssMyHomeConfig } from './RssMyHomeConfig'

type OwnState = {
  /** The reader chooses categories, until he closes the choice. */
  config: boolean
}

/**
 * The config flag decides which of two views is drawn, the choice or the list. Reading the list
 * opens the choice if nothing is chosen. Coming back into view or pressing back closes it, but
 * only once there is something to show.
 */
export class RssMyHomeScreen extends RssNewsScreen<RssBaseScreenProps, OwnState> {
  /** Those that the list is made of. */
  #categories: readonly string[] = []
  /**
   * Made once for each screen and asked at each reading, so that advertisements keep their places
   * when the list is read again.
   */
  readonly #newReading = keptChance()

  constructor(props: RssBaseScreenProps) {
    super(props, { config: false })
  }

  override getTag(): string {
    return 'Feedora My Home'
  }

  /** The reader has been elsewhere, where he may have chosen. */
  protected override comeIntoView(): void {
    // With nothing chosen the choice stays open, as there would be no list to go back to. The
    // state is set before the base class takes over.
    if (this.state.config && chosenCategories()?.length) this.setState({ config: false, loading: true })
    super.comeIntoView()
  }

  override async _retrieveData(show: ShowList<OwnState> = this.draw): Promise<void> {
    // The stored choice is awaited only if chosenCategories has none at all. An empty list counts
    // as an answer and isn't looked up again.
    const settings = getUserSettings()
    // Those of a paper that is just opening are not read yet.
    const categories =
      chosenCategories() ?? chosenCategories(await settings.getSelectedMyHomeCategory()) ?? []
    // Ends the loading as well, and returns before any article is read or any advertisement
    // placed.
    if (categories.length === 0) {
      this.setState({ loading: false, config: true })
      return
    }
    this.userAdDisabled = getAdsConfig().isUserAdDisabled()
    const pattern = getAdsPatter(this.props.item)
    try {
      const stored = await RssContentHelper.getArticlesInMyHome(categories)
      // For a reader without advertisements only the maximum is set to 0, and the rest of the
      // pattern stays as it is.
      const items = placeAds(
        stored,
        this.userAdDisabled ? { ...pattern, max: 0 } : pattern,
        categories.length,
        this.#newReading(),
      )
      // Who has chosen others wants to see them.
      const isSameChoice = isEqual(categories, this.#categories)
      // Comes after the comparison, which needs the former choice. The copy keeps later changes to
      // the list of the settings from reaching what the next reading compares with.
      this.#categories = [...categories]
      // The caller's way of showing is used only if the choice is the same as at the last reading.
      // The first reading never counts as the same, because the field starts empty and an empty
      // choice has returned above.
      await (isSameChoice ? show : this.draw)({ items, loading: false, error: false })
    } catch (error) {
      Logger.warn('The reader’s own list can’t be read:', error)
      // If the articles can't be read, #categories keeps its former value, so a changed choice
      // still counts as changed at the next attempt.
      this.setState({ loading: false, error: true })
    }
  }

  /** From the choice back to the list. */
  override handleBackButton(): boolean {
    // Outside the choice, or while nothing is chosen, going back is left to the base class.
    if (!this.state.config || !chosenCategories()?.length) return super.handleBackButton()
    // The reading waits in the callback until the new state is in place, so the choice is closed
    // before the list arrives. Returning true tells that the press has been dealt with.
    this.setState({ config: false, loading: true }, () => this._retrieveData())
    return true
  }

  override _getCategoryHeader(): ReactNode {
    const { showHeader, item } = this.props
    if (!showHeader) return null
    const { supportColor } = getRssIndex()
    const color = ColorUtils.determineTextColor(supportColor)
    return (
      <View style={[styles.header, { backgroundColor: supportColor }]}>
        <FontText role="heading" numberOfLines={1} style={[styles.category, { color }]}>
          {item.displayName}
        </FontText>
        <MyHomeConfigButton iconStyle={{ color }} onPress={() => this.setState({ config: true })} />
      </View>
    )
  }

  protected override _render(): ReactNode {
    return <View style={styles.screen}>{this.state.config ? this.#renderChoice() : this.#renderList()}</View>
  }

  /**
   * The footer's height becomes padding at the bottom, so that the button that closes the choice
   * stays above the footer.
   */
  #renderChoice(): ReactNode {
    const { item, width } = this.props
    return (
      <FooterContext.Consumer>
        {({ height }) => (
          <RssMyHomeConfig
            category={item.drawerItemKey}
            onClose={this.onHandleBackButton}
            style={{ width, paddingBottom: height }}
          />
        )}
      </FooterContext.Consumer>
    )
  }

  /** Without a header there is no button for the choice: the hint tells where it is. */
  #renderList(): ReactNode {
    const { showHeader, item, navigation } = this.props
    // The label of the paper is looked up at the press, not when the list is drawn.
    const openSettings = () =>
      NavigationUtils.navigateToRssSettings(navigation, { epaperLabel: getEpaperLabel() })
    return (
      <>
        {!showHeader && (
          <Hint
            config={HintKeys.myHomeScreenConfig({ label: item.displayName })}
            iconProps={{ type: VelmoraIconType.MATERIAL_COMMUNITY_ICONS, name: 'information' }}
            onActionPress={openSettings}
          />
        )}
        <View style={styles.list}>{this._getComponent()}</View>
      </>
    )
  }
}

/**
 * The header's padding of 45 on both sides keeps the name in the middle and clear of the button,
 * which is placed at the end.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'flex-end' },
  list: { flex: 1 },
  header: { height: RSS_HEADER_HEIGHT, paddingHorizontal: 45, justifyContent: 'center' },
  category: { fontSize: 18, textAlign: 'center' },
})
