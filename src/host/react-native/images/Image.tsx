/** Pictures from any address, also of files on the device. */
import { type Ref, useState } from 'react'
import type { ImageInstance, ImageProps, ImageSourcePropType } from 'react-native'
import { Image as WebImage } from 'react-native-web'
import { localImages } from '../../images/LocalImages.ts'

export const Image: typeof WebImage = /* @__PURE__ */ Object.assign(Picture, {
  ...WebImage,
  displayName: 'Image',
  getSize: (uri: string, ...callbacks: []) => WebImage.getSize(localImages.source(uri), ...callbacks),
})

type Props = ImageProps & { ref?: Ref<ImageInstance> }
type Size = { width: number; height: number }

function Picture(props: Props) {
  return props.resizeMode === 'center' ? <CenteredPicture {...props} /> : <PlainPicture {...props} />
}

/** The library would crop one that is larger than its box, instead of making it smaller. */
function CenteredPicture({ onLoad, onLayout, ...props }: Props) {
  const [picture, setPicture] = useState<Size>()
  const [box, setBox] = useState<Size>()
  const fits = picture && box && picture.width <= box.width && picture.height <= box.height
  return (
    <PlainPicture
      {...props}
      resizeMode={fits ? 'center' : 'contain'}
      style={[props.style, !(picture && box) && { opacity: 0 }]}
      onLoad={event => {
        setPicture(event.nativeEvent.source)
        onLoad?.(event)
      }}
      onLayout={event => {
        setBox(event.nativeEvent.layout)
        onLayout?.(event)
      }}
    />
  )
}

function PlainPicture({ source, ...props }: Props) {
  const [drawnSince] = useState(Date.now)
  const hasLabel = props['aria-label'] || props.accessibilityLabel || props.alt
  return <WebImage role={hasLabel ? 'img' : undefined} {...props} source={shown(source, drawnSince)} />
}

function shown(source: ImageSourcePropType | undefined, time: number): ImageSourcePropType | undefined {
  if (typeof source !== 'object' || !('uri' in source) || !source.uri) return source
  const uri = localImages.source(source.uri)
  return { ...source, uri: source.cache === 'reload' ? pastCaches(uri, time) : uri }
}

/** Browsers show a picture that they have without asking its server, unless its address is a new one. */
function pastCaches(uri: string, time: number): string {
  if (!/^https?:/.test(uri)) return uri
  const address = new URL(uri)
  address.search += `${address.search ? '&' : '?'}time=${time}`
  return address.href
}
