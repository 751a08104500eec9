/** The news as the app shows them, and their pictures alone. */
import { localImages } from '../src/host/images/LocalImages.ts'
import type { Article } from '../src/lib/news/content/Article.ts'
import { RssComponent } from '../src/navigation/rss/RssComponent.tsx'
import { RssGridComponent } from '../src/views/rss/layouts/RssGridComponent.tsx'
import { KitRoot } from '../src/views/shared/KitRoot.tsx'
import { VelmoraSafeAreaProvider } from '../src/views/shared/screen/SafeArea.tsx'

/**
 * Both sides share it, so a tile and its plain picture get the same room: 412 in two columns gives
 * squares of 206, and a tile with a col of 2 is 412 wide and still 206 high.
 */
const WIDTH = 412
const COLUMNS = 2

/**
 * Gives back a component with the items bound to it. Call it once and keep the result: React takes
 * each new function for another component and would mount the whole list afresh.
 */
export const gridOf = (items: readonly Article[]) => () => (
  <div style={{ display: 'flex', width: WIDTH }}>
    <RssGridComponent items={items} width={WIDTH} numberOfColumns={COLUMNS} />
  </div>
)

/** In boxes of the same sizes. The browser fetches those that are near, as the app does. */
export const picturesOf = (items: readonly Article[]) => () => (
  <div style={{ width: WIDTH, overflowY: 'scroll' }}>
    {items.map(({ feedId, image, sizes }) => (
      <img
        key={feedId}
        loading="lazy"
        src={`${localImages.source(image)}&plain`}
        alt=""
        style={{
          display: 'block',
          float: 'left',
          objectFit: 'cover',
          width: ((sizes?.col ?? 1) * WIDTH) / COLUMNS,
          height: WIDTH / COLUMNS,
        }}
      />
    ))}
  </div>
)

/**
 * Enough for a screen that stands alone: it is focused at all times and no event ever comes.
 * addListener still returns a function, so that whoever listens can unsubscribe.
 */
const navigation = { isFocused: () => true, addListener: () => () => {}, dispatch() {} }

export const NewsSide = () => (
  <KitRoot>
    <VelmoraSafeAreaProvider>
      <RssComponent navigation={navigation} />
    </VelmoraSafeAreaProvider>
  </KitRoot>
)
