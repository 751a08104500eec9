/** The names in the index of the news feed. */
import { isList, isRecord, listOf, textOf } from '../../utils/json'
import { PlatformUtils } from '../../utils/PlatformUtils'

/**
 * For example "iosBold" on iOS and "androidBold" on any other platform.
 */
const fontKey = (weight: string) => (PlatformUtils.isIOS() ? 'ios' : 'android') + weight

/**
 * On the left the names that the code uses, on the right the words as they stand in an index. A
 * changed word on the right no longer finds its entry, while the left one can be renamed with its
 * uses. "as const" keeps each word as its own type, so that a comparison with another text is
 * noticed by the type checker.
 */
const SP = {
  keys: {
    // A getter, so the platform is asked at each reading and not while the module loads.
    get font_regular() {
      return fontKey('Regular')
    },
    get font_medium() {
      return fontKey('Medium')
    },
    get font_bold() {
      return fontKey('Bold')
    },
    app_template_style: 'app_template_style',
    db_url: 'DbPath',
    db_mtime: 'DbMTime',
    tutorials: 'Resources',
    drawer_content: 'Index',
    rss_footer_enabled: 'footerEnabled',
    grid_title_line_limit_tablet: 'boxTitleLinesLimitGridTablet',
    grid_title_line_limit_phone: 'boxTitleLinesLimitGridPhone',
    home_category_name: 'homeCategoryName',
    enable_share_button_on_push_notification_urls: 'enableShareButtonOnPushNotificationURLs',
    summary_in_article_body: 'summaryInArticleBody',
    has_columnizer: 'HasColumnizer',
    email_subject: 'emailSubjectCustomText',
    latitude: 'latitude',
    longitude: 'longitude',
    skip_right_to_left_thumb_align_in_list: 'skipRightToLeftThumbAlignInList',
    list_height_multiplier_tablet: 'listHeightMultiplierOnTablet',
    list_height_multiplier_phone: 'listHeightMultiplierOnPhone',
    app_auto_refresh_minutes: 'appAutoRefreshMinutes',
    hide_drawer_button: 'HideDrawerIcon',
    show_home_button: 'HasHomeIcon',
    logo: 'LogoPath',
    has_top_panel: 'hasTopPanel',
    squared_image: 'squaredImage',
    border_color: 'BorderColor',
    border_width: 'BorderWidth',
    border_shadow: 'BorderShadow',
    border_radius: 'BorderRadius',
    use_phone_article_style_on_tablet: 'usePhoneArticleStyleOnTablet',
    action_bar_background_color: 'NavigationBarColor',
    support_color: 'SupportColor',
    article_top_color: 'ArticleTopColor',
    article_bg_color: 'BgColor',
    menu_background_color: 'MenuBGColor',
    floating_button_color: 'PlusButtonBgColor',
    ads: {
      cache: 'cacheAds',
      provider: 'adProvider',
      prebid_account_id: 'adPrebidAccountId',
      prebid_server_host: 'adPrebidServerHost',
      prebid_configuration_id: 'adPrebidConfigurationId',
      prebid_share_geolocation: 'adPrebidShareGeolocation',
      unit_id: 'adUnitId',
      targeting: 'adTargeting',
      top: 'topAdParam',
      bottom: 'bottomAdParam',
      default_fallback: 'adDefaultFallback',
      background_color: 'AdsBackgroundColor',
    },
    show_gallery_title: 'showGalleryTitle',
    rn_available_layouts: 'rnAvailableLayouts',
    archive_search_url: 'archiveSearchURL',
    favorites_icon: 'favoritesIcon',
  },
  values: {
    drawer: {
      type: { feed: 'feed', section: 'section' },
      actions: {
        show_articles: 'showArticles',
        open_my_home: 'openMyHome',
        open_favorites: 'openFavorites',
        open_search: 'openSearch',
        open_url: 'openURL',
        open_settings: 'openSettings',
        open_archive_search: 'openArchiveSearch',
        open_full_screen: 'openFullScreen',
        upload_image: 'uploadImage',
        open_epaper: 'openEpaper',
        open_feedora: 'openFeedora',
        open_optionspage_tab_editions: 'openOptionPageEditions',
        open_optionspage_tab_login: 'openOptionPageLogin',
        open_optionspage_tab_contact: 'openOptionPageContact',
        open_optionspage_tab_help: 'openOptionPageHelp',
        open_optionspage_tab_archive: 'openOptionPageArchive',
        open_publications: 'openPublications',
        open_drawer: 'openDrawer',
      },
      params: {
        open_brisel: 'openBrisel',
        open_real_estate: 'openRealEstate',
        open_auto_search: 'openAutoSearch',
        open_monster: 'openMonster',
        open_fair: 'openFair',
        open_weather: 'openWeather',
        open_events: 'openEvents',
      },
    },
    favoritesIcons: { supported: ['heart', 'star', 'bookmark'], default: 'heart' },
  },
} as const

/**
 * An index that came as JSON holds records, one that came as a property list holds lists of names
 * and values. The methods take either, because they reach the members only through memberOf and
 * elementsOf.
 */
export const IndexHelper = {
  SP,

  /** The addresses of the tutorial's pages for this kind of device. Only the first tutorial counts. */
  getTutorials(value: unknown): string[] {
    // A tutorial has devices as its elements, and a device has pages as its own. All three have a
    // path, and the page's address is put together from them.
    const [tutorial] = listOf(value)
    if (tutorial === undefined) return []
    // With the paths "help/", "tablet" and "1.png" the address is "help/tablet/1.png". A slash is
    // put only between device and page, so the one after the tutorial's path comes from the index.
    // Devices are chosen by the exact names "ipad" and "iphone", on Android too; when several have
    // the same name, the pages of all follow one another in the order of the index.
    return elementsOf(tutorial)
      .filter(device => IndexHelper.getDisplayName(device) === (PlatformUtils.isTablet() ? 'ipad' : 'iphone'))
      .flatMap(device =>
        elementsOf(device).map(
          page =>
            `${IndexHelper.getPath(tutorial)}${IndexHelper.getPath(device)}/${IndexHelper.getPath(page)}`,
        ),
      )
  },

  getPath: (entry: unknown): string => memberOf(entry, 'path'),
  getDisplayName: (entry: unknown): string => memberOf(entry, 'displayName'),
}

/** Entries are records, or lists of names and values in which the last one counts. */
function memberOf(entry: unknown, name: string): string {
  // From [["path", "a"], ["path", "b"]] comes "b". Without such a pair, at(-1) gives undefined,
  // and textOf makes the text of it.
  return textOf(isRecord(entry) ? entry[name] : pairsOf(entry, name).at(-1))
}

/**
 * Unlike memberOf, this joins all lists named "elements" instead of taking the last. A list of
 * pairs that has none gives no elements, whereas a record always hands on its one value, which
 * then has to pass the check below.
 */
function elementsOf(entry: unknown): unknown[] {
  const lists = isRecord(entry) ? [entry.elements] : pairsOf(entry, 'elements')
  return lists.flatMap(list => {
    // The error isn't caught here, so it ends getTutorials as a whole: one bad device of the right
    // kind leaves no addresses at all.
    if (!isList(list)) throw new Error('The elements of a tutorial are no list')
    return listOf(list)
  })
}

/**
 * Whatever is no array has no pairs, and members that are no pairs of that name are passed over.
 * The value is wrapped in a list of its own because flatMap takes one level away: a value that is
 * itself a list, as elements are, would otherwise be taken apart.
 */
function pairsOf(entry: unknown, name: string): unknown[] {
  if (!Array.isArray(entry)) return []
  return entry.flatMap(pair => (Array.isArray(pair) && pair[0] === name ? [pair[1]] : []))
}
