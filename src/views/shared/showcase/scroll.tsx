/*
 * Imitates a refresh with a timer: no data is loaded and the lines stay the same. The pull and the
 * button share one function, so both lead to the same state.
 */
import { useState } from 'react'
import { Button } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { Refresh } from '../scroll/Refresh'
import { VelmoraScrollView } from '../scroll/VelmoraScrollView'

/** Pulled down, it takes two seconds to refresh. */
export function ScrollShowcase() {
  const [refreshing, setRefreshing] = useState(false)
  // The state is set to true at once and back to false after 2000 milliseconds. Refresh only
  // receives this state, so without the timer it would be told to go on refreshing.
  const refresh = () => {
    setRefreshing(true)
    setTimeout(() => setRefreshing(false), 2000)
  }
  return (
    <VelmoraScrollView
      style={{ height: 200 }}
      contentContainerStyle={{ padding: 16 }}
      refreshControl={
        <Refresh
          refreshing={refreshing}
          onRefresh={refresh}
          cssClasses={['folivox-article-refresh-control']}
        />
      }
    >
      <Button color={colors.md_blue_800} title="Refresh" onPress={refresh} />
      {Array.from({ length: 30 }, (_, row) => `Line ${row + 1}`).map(line => (
        <Css key={line} classes={['tile-summary']}>
          <FontText>{line}</FontText>
        </Css>
      ))}
    </VelmoraScrollView>
  )
}
