/** The index as a row of tabs, one for each section, with its texts as cards. */
import { useIsFocused } from '@react-navigation/native'
import { useMemo } from 'react'
import type { TextStyle, ViewStyle } from 'react-native'
import { getArticleId } from '../../../../lib/store/model/articleIds'
import { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { RssCardComponent } from '../../../rss/layouts/RssCardComponent'
import { getRssNumberOfColumns } from '../../../rss/layouts/rssBaseStyle'
import { getAccentColor } from '../../../shared/css/accentColor'
import { Css } from '../../../shared/css/Css'
import { TabNavigator } from '../../../shared/tabs/TabNavigator'
import type { Size } from '../../pages-layout-manager/pageTypes'
import { getFirstLevelText, type IndexItem } from '../lists/itemTexts'
import { formatFolivoxArticle } from './formatFolivoxArticle'

type TabIndexProps = {
  /** The first page of each section. */
  firstLevel: readonly Page[]
  /** For each section its pages and texts. */
  secondLevels: readonly (readonly IndexItem[])[]
  /** The section to begin with; -1 for the first one. */
  initialRouteIndex: number
  newspaper: NewspaperIssue
  size: Size
  onOpenArticle?: (article: EPaperArticle) => void
  onTurnToTab?: (firstPage: Page) => void
}

/** Photographs with a word beneath them make no card. */
const MIN_SUMMARY = 10

export function TabIndex({
  firstLevel,
  secondLevels,
  initialRouteIndex,
  newspaper,
  size: { width },
  onOpenArticle,
  onTurnToTab,
}: TabIndexProps) {
  Css.use()
  const names = firstLevel.map(getFirstLevelText)
  const tabs = names.map((label, place) => {
    const drawerItemKey = `${label}_${place}`
    // Screens need names of their own.
    const isName = label !== '' && names.indexOf(label) === place
    return { label, route: isName ? label : drawerItemKey, item: { drawerItemKey, displayName: label } }
  })
  const tellTab = (route: string) => {
    const firstPage = firstLevel[tabs.findIndex(tab => tab.route === route)]
    if (firstPage) onTurnToTab?.(firstPage)
  }
  return (
    <TabNavigator
      tabs={tabs}
      screenListeners={({ route }) => ({ focus: () => tellTab(route.name) })}
      width={width}
      initialRouteName={tabs[initialRouteIndex]?.route}
      primaryColor={Css.getDefaultBackgroundColor()}
      supportColor={getAccentColor()}
      screenOptions={{ sceneStyle: { backgroundColor: Css.getAlternateDefaultBackgroundColor() } }}
      tabStyles={{
        tabBarStyle: Css.getStyleObjByCssClasses(['rss-tab']) as ViewStyle,
        tabBarItemStyle: () => Css.getStyleObjByCssClasses(['rss-tab-item']) as ViewStyle,
        tabBarLabelStyle: (_, focused) =>
          focused ? undefined : (Css.getStyleObjByCssClasses(['rss-tab-item-text-inactive']) as TextStyle),
        tabBarIndicatorStyle: Css.getStyleObjByCssClasses(['rss-tab-indicator']) as ViewStyle,
      }}
      tabScreen={({ index, route }) => (
        <TabIndexItem name={route} articles={secondLevels[index]} {...{ newspaper, width, onOpenArticle }} />
      )}
    />
  )
}

type TabIndexItemProps = Pick<TabIndexProps, 'newspaper' | 'onOpenArticle'> & {
  name: string
  articles?: readonly IndexItem[]
  width: number
}

/** Its cards are made while the neighbouring tab is still in view, and drawn only once it is opened. */
function TabIndexItem({ name, articles = [], newspaper, width, onOpenArticle }: TabIndexItemProps) {
  const isFocused = useIsFocused()
  const texts = useMemo(() => articles.filter(item => item instanceof EPaperArticle), [articles])
  const items = useMemo(
    () =>
      texts
        .map(article => formatFolivoxArticle(article, newspaper))
        .filter(({ summary }) => summary.length > MIN_SUMMARY),
    [texts, newspaper],
  )
  if (!isFocused) return null
  const open = (feedId: number) => {
    const article = texts.find(text => getArticleId(text) === feedId)
    if (article) onOpenArticle?.(article)
  }
  return (
    <RssCardComponent
      // Who comes back to it from an article finds his place.
      settings={{ displayName: name, drawerItemKey: `${newspaper.getIssue()}/${name}`, routeKey: name }}
      items={items}
      width={width}
      numberOfColumns={getRssNumberOfColumns()}
      orientation={DeviceUtils.getCurrentOrientation()}
      onItemClick={(_, { feedId }) => open(feedId)}
    />
  )
}
