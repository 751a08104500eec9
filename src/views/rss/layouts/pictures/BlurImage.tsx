/** A picture that fills a box. One that fits badly is shown whole, over a blurred copy of itself. */
import { useLayoutEffect, useRef, useState } from 'react'
import { type StyleProp, StyleSheet, TouchableOpacity, View, type ViewInstance } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { CssUtils } from '../../../../lib/utils/CssUtils'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { type Size, usePictureSize } from './usePictureSize'

type BlurImageProps = {
  image: string
  height?: number
  blurRadius?: number
  /** Of each layer. */
  style?: StyleProp<ClassStyle>
  /** The picture is there, or can't be had. */
  onRendered?: () => void
  /** Opens the gallery. */
  onImagePress?: () => void
  onImageError?: () => void
}

const HEIGHT = 300
const BLUR = 10
/** So many times the radius. */
const FADING = 3

export function BlurImage({
  image,
  height = HEIGHT,
  blurRadius = BLUR,
  style,
  onRendered,
  onImagePress,
  onImageError,
}: BlurImageProps) {
  const size = usePictureSize(image)
  const box = useRef<ViewInstance>(null)
  const [boxSize, setBoxSize] = useState<Size>()
  const measure = () => {
    const { width = 0, height = 0 } = box.current?.getBoundingClientRect() ?? {}
    if (!boxSize && width > 0) setBoxSize({ width, height })
  }
  const latest = useRef(measure)
  latest.current = measure
  // A picture that is known from before comes at once.
  useLayoutEffect(() => latest.current(), [])

  const isReady = !!boxSize && size !== undefined
  const isBlurred = !!boxSize && !!size && fitsBadly(size, boxSize)
  const boxHeight = Number(CssUtils.getAttributeFromStyle('height', style, height))
  // Towards its edges a blurred picture fades: those lie outside the box.
  const margin = isBlurred ? FADING * blurRadius : 0
  const around = { height: boxHeight + 2 * margin, top: -margin, start: -margin, end: -margin }
  const layers = isReady && (
    <>
      <ImageComponent
        source={image}
        resizeMode="cover"
        blurRadius={isBlurred ? blurRadius : 0}
        onLoadEnd={onRendered}
        style={[style, styles.layer, around]}
      />
      {isBlurred && (
        <ImageComponent
          source={image}
          resizeMode="contain"
          resizeMethod="scale"
          onError={onImageError}
          style={[style, styles.layer, { height: boxHeight, top: 0, start: 0, end: 0 }]}
        />
      )}
    </>
  )
  const frame = [styles.box, { height: boxHeight }]
  return onImagePress ? (
    <TouchableOpacity
      ref={box}
      role="button"
      aria-label={strings('action_open_gallery')}
      style={frame}
      onLayout={measure}
      onPress={onImagePress}
    >
      {layers}
    </TouchableOpacity>
  ) : (
    <View ref={box} style={frame} onLayout={measure}>
      {layers}
    </View>
  )
}

const MOST_ENLARGED = 2
const MOST_CUT_OFF = 0.5

/** Upright pictures, small ones, and those of which more than half would be cut off. */
export function fitsBadly(picture: Size, box: Size): boolean {
  const enlarged = Math.max(box.width / picture.width, box.height / picture.height)
  const height = picture.height * (box.width / picture.width)
  return (
    picture.width <= picture.height ||
    enlarged > MOST_ENLARGED ||
    (height > box.height && (height - box.height) / height > MOST_CUT_OFF)
  )
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  layer: { position: 'absolute' },
})
