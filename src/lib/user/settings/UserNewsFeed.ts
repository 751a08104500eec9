/** How readers see the news feed: the layout of its lists, and the categories on the reader's own page. */
import { EventRegister } from '../../core/EventRegister'
import { getActivePSetup, getRSSActivePSetup, getRssIndex } from '../../core/Services'
import { parseJson } from '../../utils/json'
import { UserSettingsHelper } from '../UserSettingsHelper'
import { keys } from './keys'
import { allLayouts, LAYOUT_IDS, type ListLayout } from './listLayouts'
import { subLayoutOf, type UserPreferences } from './preferences'
import { UserValues } from './UserValues'

/**
 * The cast changes the type only: it lets the class below use preferences such as
 * `selectedLayoutId` as plain fields.
 */
const Values = UserValues as new () => UserValues & UserPreferences

/**
 * `initLayouts` has to run before the other layout methods: until then `layoutsAvailable` is empty
 * and each search in it gives undefined.
 */
export class UserNewsFeed extends Values {
  layoutsAvailable: ListLayout[] = []
  /**
   * Set by `toggleLayout`; `getLayout` returns its result without keeping it here. While this is
   * unset, `isGrid`, `isList` and `isCard` all answer false.
   */
  layout?: ListLayout
  /**
   * Undefined means not loaded yet, which differs from an empty list: adding and removing then do
   * nothing, so an unread list is not overwritten.
   */
  selectedMyHomeCategories?: string[]

  initLayouts(): void {
    this.layoutsAvailable = allLayouts()
  }

  getLayouts(): ListLayout[] {
    return this.layoutsAvailable
  }

  /** The reader's choice among those that the paper offers, in the paper's order. A paper that offers none has all. */
  getLayout(): ListLayout | undefined {
    const { availableLayouts = '' } = getRssIndex()
    // Unknown ids drop out: "list,other,grid" gives list and grid. The empty text splits into one
    // empty id, which matches nothing and leaves the list as it was. The search runs in the list
    // that the next line replaces, so later calls can only narrow it until `initLayouts` fills it
    // again.
    const offered = availableLayouts.split(',').flatMap(id => this.layoutConfig({ id }) ?? [])
    if (offered.length > 0) this.layoutsAvailable = offered
    return this.layoutsAvailable.find(({ id }) => id === this.selectedLayoutId) ?? this.layoutsAvailable[0]
  }

  layoutConfig(layout: { id: string }): ListLayout | undefined {
    return this.layoutsAvailable.find(({ id }) => id === layout.id)
  }

  nextLayout(currentLayout?: Pick<ListLayout, 'id'>): ListLayout | undefined {
    // With grid, list and card, the card is at 2, and 3 lies past the end, so grid follows. An
    // unknown or absent layout gives -1, hence the first one.
    const current = this.layoutsAvailable.findIndex(({ id }) => id === currentLayout?.id)
    return this.layoutsAvailable[current + 1] ?? this.layoutsAvailable[0]
  }

  toggleLayout(): ListLayout | undefined {
    this.layout = this.nextLayout(this.layout)
    if (this.layout) {
      this.selectedLayoutId = this.layout.id
      UserSettingsHelper.toggleLayout(this.layout.id)
    }
    // Sent last, so that listeners find the new `layout`; it is sent even when there is no layout
    // to change to.
    EventRegister.emit('TOGGLE_LAYOUT', {})
    return this.layout
  }

  isGrid(): boolean {
    return this.layout?.id === LAYOUT_IDS.GRID
  }

  isList(): boolean {
    return this.layout?.id === LAYOUT_IDS.LIST
  }

  isCard(): boolean {
    return this.layout?.id === LAYOUT_IDS.CARD
  }

  /** The news feed has been downloaded for the paper's present layout. */
  storeNewSubLayout(): void {
    this.appSubLayoutChanged = false
    this.setValue(keys.previous_app_sublayout, subLayoutOf(getActivePSetup()))
  }

  // The reader's own page

  getSelectedMyHomeKey(): string {
    // A setup "a" gives "a_selectedMyHomeCategories". Without a setup it is the shared key itself,
    // at which the migration stops.
    const { pSetup } = getRSSActivePSetup()
    return pSetup ? `${pSetup}_${keys.selected_my_home_categories}` : keys.selected_my_home_categories
  }

  async getSelectedMyHomeCategory(): Promise<string[]> {
    return readTexts(await this.getValue(this.getSelectedMyHomeKey()))
  }

  /** Earlier versions of the app kept one list for all papers. */
  async migrateSelectedMyHomeCategories(): Promise<void> {
    const key = this.getSelectedMyHomeKey()
    const shared = await this.getValue(keys.selected_my_home_categories)
    if (!shared || key === keys.selected_my_home_categories) return
    // The shared list goes to the setup that is open now. It is removed only after reading back
    // the same text, so a failed write loses nothing; once it is gone, other setups have nothing
    // to take over.
    await this.setValue(key, shared)
    // Where it could not be stored, the next start tries again.
    if ((await this.getValue(key)) !== shared) return
    await UserSettingsHelper.removeItem(keys.selected_my_home_categories)
    this.selectedMyHomeCategories = readTexts(shared)
  }

  addSelectedMyHomeCategory(category: string): void {
    if (!this.selectedMyHomeCategories || this.selectedMyHomeCategories.includes(category)) return
    // A new array each time, so whoever holds the earlier list does not see it change.
    this.setMyHomeCategories([...this.selectedMyHomeCategories, category])
  }

  removeSelectedMyHomeCategory(category: string): void {
    if (!this.selectedMyHomeCategories?.includes(category)) return
    this.setMyHomeCategories(this.selectedMyHomeCategories.filter(selected => selected !== category))
  }

  private setMyHomeCategories(categories: string[]): void {
    // The field changes at once and the write is not awaited, so a second change made right away
    // builds on the first.
    this.selectedMyHomeCategories = categories
    this.setValue(this.getSelectedMyHomeKey(), categories)
  }
}

function readTexts(json?: string): string[] {
  // Anything but an array counts as an empty list, and items become texts: [3,"a"] gives "3" and
  // "a".
  const list = parseJson(json)
  return Array.isArray(list) ? list.map(String) : []
}
