/** A picture no larger than it looks, so that the box around it can put it at either end. */
import { useEffect, useState } from 'react'
import type { LayoutChangeEvent } from 'react-native'
import { ImageComponent, type ImageComponentProps, pictureSize } from '../../../shared/image/ImageComponent'

type Size = { width: number; height: number }

export function AlignImage({ source, style, ...props }: ImageComponentProps) {
  const address = typeof source === 'string' ? source : source?.uri
  const [picture, setPicture] = useState<Size>()
  /** As large as the picture may become. */
  const [view, setView] = useState<Size>()

  useEffect(() => {
    let isMounted = true
    const show = (size: Size) => {
      if (isMounted) setPicture(size)
    }
    if (address) pictureSize(address).then(show, () => {})
    return () => {
      isMounted = false
    }
  }, [address])

  if (!picture) return null
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (!view && layout.width && layout.height) setView({ width: layout.width, height: layout.height })
  }
  return (
    <ImageComponent
      {...props}
      source={view && source}
      resizeMode="contain"
      style={[style, view && fitted(picture, view)]}
      onLayout={measure}
    />
  )
}

function fitted(picture: Size, view: Size) {
  const scale = Math.min(view.width / picture.width, view.height / picture.height)
  return { flex: 0, width: Math.floor(picture.width * scale), height: Math.floor(picture.height * scale) }
}
