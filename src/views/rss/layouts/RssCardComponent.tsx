/** News as cards, one beneath the other, and side by side where there is room. */
import { FlatList, StyleSheet, TouchableOpacity, View } from 'react-native'
import type { Article } from '../../../lib/news/content/Article'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { ImageComponent } from '../../shared/image/ImageComponent'

type RssCardProps = {
  items: readonly Article[]
  /** Of the list. */
  width: number
  onItemClick: (items: readonly Article[], item: Article) => void
}

/** In points. */
const MIN_WIDTH = 340
const MARGIN = 8

export function RssCardComponent({ items, width, onItemClick }: RssCardProps) {
  const columns = Math.max(1, Math.floor(width / MIN_WIDTH))
  return (
    <FlatList
      key={columns}
      data={items}
      numColumns={columns}
      keyExtractor={({ feedId }) => `${feedId}`}
      contentContainerStyle={styles.list}
      renderItem={({ item }) => (
        <Card item={item} width={(width - 2 * MARGIN) / columns} onPress={() => onItemClick(items, item)} />
      )}
    />
  )
}

function Card({ item, width, onPress }: { item: Article; width: number; onPress: () => void }) {
  const [color, backgroundColor] = [Css.getDefaultForegroundColor(), Css.getDefaultBackgroundColor()]
  const line = [item.category, item.date].filter(Boolean).join(' · ')
  return (
    <View style={[styles.place, { width }]}>
      <TouchableOpacity role="button" style={[styles.card, { backgroundColor }]} onPress={onPress}>
        {item.image && <ImageComponent source={item.image} resizeMode="cover" style={styles.image} />}
        <View style={styles.texts}>
          {line !== '' && <FontText style={[styles.line, { color }]}>{line}</FontText>}
          <Css classes={['tile-title']}>
            <FontText type="medium" numberOfLines={3} style={[styles.title, { color }]}>
              {StringUtils.decodeHTML(item.title)}
            </FontText>
          </Css>
          <Css classes={['tile-summary']}>
            <FontText numberOfLines={5} style={[styles.summary, { color }]}>
              {item.summary}
            </FontText>
          </Css>
        </View>
      </TouchableOpacity>
    </View>
  )
}

const styles = StyleSheet.create({
  list: { padding: MARGIN },
  place: { padding: MARGIN },
  card: { flex: 1, borderRadius: 4, overflow: 'hidden', boxShadow: '0 1px 4px rgba(0, 0, 0, 0.35)' },
  image: { width: '100%', height: 180 },
  texts: { padding: 12, gap: 6 },
  line: { fontSize: 13, opacity: 0.7 },
  title: { fontSize: 18 },
  summary: { fontSize: 14, lineHeight: 20 },
})
