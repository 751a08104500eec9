/** What an item of the news does when it is pressed, its marks, and its icons. Saved items keep the four fields. */
import { type ItemActions, parseActions } from './actionTexts'
import * as actions from './itemActions'

type ItemAction = actions.ItemAction

/**
 * Holds the result of `parseActions` and passes `main` or `properties` to the checks in
 * `itemActions` at each call. No answer is cached, so a changed field counts at once.
 */
export class RssActionManager implements ItemActions {
  /**
   * An empty record, not undefined, stands for no main action, so the checks below have an object
   * to read before `initActions` runs.
   */
  main: ItemAction = {}
  /**
   * From JSON, all strings are kept; from a comma list, only the names in `PROPERTIES`.
   */
  properties: string[] = []
  icons: ItemAction[] = []
  /**
   * Filled only from the JSON form; a comma list leaves it empty.
   */
  iconsFullscreen: ItemAction[] = []

  /**
   * Replaces all four fields, so nothing of an earlier text remains.
   * "link_to_category:Sport,openGallery##blue" gives a main action with category "Sport" and one
   * icon with icon "blue".
   */
  initActions(text?: string): void {
    // Copies by key: the fields must be named as in the result of `parseActions`.
    Object.assign(this, parseActions(text))
  }

  hasMainActionOpenLinkToCategory(): boolean {
    return actions.hasActionOpenLinkToCategory(this.main)
  }
  hasMainActionLiveStream(): boolean {
    return actions.hasActionLiveStream(this.main)
  }
  hasMainActionHtml5Stream(): boolean {
    return actions.hasActionHtml5Stream(this.main)
  }

  hasPropertyHideDate(): boolean {
    return actions.hasPropertyHideDate(this.properties)
  }
  hasPropertyPremiumArticle(): boolean {
    return actions.hasPropertyPremiumArticle(this.properties)
  }
  hasPropertyDisableColumnizer(): boolean {
    return actions.hasPropertyDisableColumnizer(this.properties)
  }
  hasPropertyLoadUrlInArticle(): boolean {
    return actions.hasPropertyLoadUrlInArticle(this.properties)
  }
  hasPropertyLoadNativeAd(): boolean {
    return actions.hasPropertyLoadNativeAd(this.properties)
  }
  /**
   * `Article` asks this for one provider after another and takes the first that matches.
   */
  hasPropertyLoadNativeAdProvider(provider: string): boolean {
    return actions.hasPropertyLoadNativeAdProvider(this.properties, provider)
  }
  hasPropertyHideImageInCardMode(): boolean {
    return actions.hasPropertyHideImageInCardMode(this.properties)
  }
  hasPropertyHideSummaryInCardMode(): boolean {
    return actions.hasPropertyHideSummaryInCardMode(this.properties)
  }
  hasPropertyTitleOnImageInCardMode(): boolean {
    return actions.hasPropertyTitleOnImageInCardMode(this.properties)
  }
  hasPropertyOS(): boolean {
    return actions.hasPropertyOS(this.properties)
  }
  hasPropertyIsSchedule(): boolean {
    return actions.hasPropertyIsSchedule(this.properties)
  }
  hasPropertyNotClickable(): boolean {
    return actions.hasPropertyNotClickable(this.properties)
  }
  hasPropertyLatestArticleImage(): boolean {
    return actions.hasPropertyLatestArticleImage(this.properties)
  }

  /** It is drawn apart from the others, on the picture. */
  getGalleryIcon(): ItemAction | undefined {
    return this.icons.find(actions.hasActionOpenGallery)
  }
  /**
   * Drops all gallery icons, not just the first, which `getGalleryIcon` returns. The rest keep
   * their order in a new array.
   */
  getTileIcons(): ItemAction[] {
    return this.icons.filter(icon => !actions.hasActionOpenGallery(icon))
  }
  /**
   * Undefined for actions from a comma list, even when `getGalleryIcon` finds one.
   */
  getFullscreenGalleryIcon(): ItemAction | undefined {
    return this.iconsFullscreen.find(actions.hasActionOpenGallery)
  }
}
