/** A picture as wide as its view, of which the view shows the upper part: the head of a front page. */
import { useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { type Size, usePictureSize } from './usePictureSize'

type TopCropImageProps = {
  url: string
  style?: StyleProp<ViewStyle>
  /** How far the picture is moved down; never further up than to its lower edge. */
  top?: number
  getImageTop?: (sizes: { viewSize: Size; imageSize: Size }) => number
}

/** Its place stays free while the size of the picture is being asked, and goes when there is none. */
export function TopCropImage({ url, style, top = 0, getImageTop }: TopCropImageProps) {
  const imageSize = usePictureSize(url)
  const [viewSize, setViewSize] = useState<Size>()
  if (imageSize === null) return null
  return (
    <View
      style={[style, { overflow: 'hidden' }]}
      onLayout={({ nativeEvent: { layout } }) => {
        if (layout.width > 0 && layout.height > 0) setViewSize(layout)
      }}
    >
      {viewSize && imageSize && imageSize.width > 0 && imageSize.height > 0 && (
        <ImageComponent
          source={url}
          resizeMode="contain"
          style={{
            position: 'absolute',
            start: 0,
            ...placeIn(viewSize, imageSize, top),
            ...(getImageTop && { top: getImageTop({ viewSize, imageSize }) }),
          }}
        />
      )}
    </View>
  )
}

/** One that leaves room above and below is centred. */
export function placeIn(view: Size, image: Size, top = 0): Size & { top: number } {
  const height = image.height * (view.width / image.width)
  const room = view.height - height
  return { width: view.width, height, top: room > 0 ? room / 2 : Math.max(top, room) }
}
