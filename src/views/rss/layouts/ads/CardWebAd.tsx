/** An advertisement that is a page, among the cards. */
import { useState } from 'react'
import { type LayoutRectangle, View } from 'react-native'
import { Css } from '../../../shared/css/Css'
import { CardParent } from '../cards/CardParent'
import { WebAd, type WebAdProps } from './WebAd'

export function CardWebAd({ item, backgroundColor, baseUrl }: WebAdProps) {
  // Undefined until the first layout. WebAd builds its page from the first box it gets and keeps
  // it, so it must not be mounted with a width of 0.
  const [box, setBox] = useState<LayoutRectangle>()
  // The paper's classes win over the colour passed in. The frame around has its height from the
  // item, so only the width has to be measured.
  const color = Css.getStyleObjByCssClasses(['card-ad', 'card-web-ad']).backgroundColor ?? backgroundColor
  return (
    <CardParent>
      <View style={{ height: item.height }} onLayout={({ nativeEvent }) => setBox(nativeEvent.layout)}>
        {box && box.width > 0 && (
          <WebAd
            key={item.id}
            item={item}
            box={box}
            backgroundColor={color as string | undefined}
            baseUrl={baseUrl}
          />
        )}
      </View>
    </CardParent>
  )
}
