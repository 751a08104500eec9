/** The sections of an edition, or all its texts in one list. */
import { getAudio, getRSSActivePSetup, strings } from '../../../../lib/core/Services'
import { IndexLayout } from '../../../../lib/store/issues/indexLayout'
import { Page } from '../../../../lib/store/model/Page'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { getAccessibilityItemsIndexFirstLevel } from '../../buttons-json-manager/AccessibilityListItem'
import { IndexBase, type IndexBaseProps } from './IndexBase'
import { ItemIndexFirstLevel } from './ItemIndexFirstLevel'
import { ItemIndexSecondLevel } from './ItemIndexSecondLevel'
import { getFirstLevelText, type IndexItem } from './itemTexts'
import { groupSections } from './thumbnailGroups'

type FolivoxIndexProps = IndexBaseProps & {
  /** The first page of each section, or the texts. */
  data: readonly IndexItem[]
  title: string
}

/**
 * Supplies the base class with what differs for this level: the rows, the spoken texts and the
 * accessibility items. Which row component draws the data depends on the layout, so data and
 * layout have to change together.
 */
export class FolivoxIndex extends IndexBase<FolivoxIndexProps> {
  override componentDidMount(): void {
    this.#readHeader()
  }
  override componentDidUpdate(): void {
    this.#readHeader()
  }

  #readHeader(): void {
    // Runs after mounting and after each update, so a changed title is spoken too, but only while
    // the accessibility mode is simulated.
    if (this.isAccessibilityModeSimulated()) getAudio().ttsStart(this.props.title)
  }

  protected override getAccessibilityItems() {
    return getAccessibilityItemsIndexFirstLevel(!!getRSSActivePSetup().rssIsEnabled)
  }
  protected override onRead(item: IndexItem): string {
    return getFirstLevelText(item)
  }
  protected override onPageRead(page: number): string {
    // Pages count from 0 here, so page 0 is announced as 1.
    return strings('selected_page_of_index', { page: page + 1 })
  }
  /** Beside the pages there is no room for them. */
  protected override showThumbnail(): boolean {
    // In landscape the thumbnails therefore appear only in full screen.
    return DeviceUtils.isPortrait() || !!this.props.fullscreen
  }

  protected override renderCenter() {
    const { data, layout } = this.props
    switch (layout) {
      // Here the data are articles, hence the row of the second level, though the list itself
      // stands on the first.
      case IndexLayout.ALL_ART:
        return this.renderList(data, ItemIndexSecondLevel)
      case IndexLayout.LIST:
        return this.renderList(data, ItemIndexFirstLevel)
      case IndexLayout.LIST_WITH_THUMBNAIL:
        return this.renderSectionWithThumb(
          groupSections(data.filter(item => item instanceof Page)),
          ItemIndexFirstLevel,
        )
      // A layout without a case leaves the center empty.
      default:
        return null
    }
  }
}
