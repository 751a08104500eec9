/** An advertisement that is a page, among the tiles. */
import { useState } from 'react'
import type { LayoutRectangle } from 'react-native'
import { Css } from '../../../shared/css/Css'
import { TileParent } from '../tiles/TileParent'
import { WebAd, type WebAdProps } from './WebAd'

export function TileWebView({ item, grid, backgroundColor, baseUrl }: WebAdProps & { grid: boolean }) {
  // Undefined until the tile is laid out. Here the height comes from the tile and not from the
  // item, so both sides must be above 0 before WebAd computes its zoom from them.
  const [box, setBox] = useState<LayoutRectangle>()
  // The same order as in the cards: the paper's classes, then the colour passed in.
  const color = Css.getStyleObjByCssClasses(['tile-ad', 'tile-web-ad']).backgroundColor ?? backgroundColor
  return (
    <TileParent enableBorderEffect={grid} onLayout={({ nativeEvent }) => setBox(nativeEvent.layout)}>
      {box && box.width > 0 && box.height > 0 && item.id !== '' && (
        <WebAd
          key={item.id}
          item={item}
          box={box}
          backgroundColor={color as string | undefined}
          baseUrl={baseUrl}
        />
      )}
    </TileParent>
  )
}
