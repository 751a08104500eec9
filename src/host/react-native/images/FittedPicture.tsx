/**
 * A picture that is merely fitted into its box, as most are: the browser's own. The library shows each picture twice, and
 * lets a script load it, which costs scrolling lists their frames.
 */
import type { ReactEventHandler } from 'react'
import type { ImageProps, ImageURISource } from 'react-native'
import { StyleSheet, View } from 'react-native-web'

const FITS = { cover: 'cover', contain: 'contain', stretch: 'fill' } as const

type FittedPictureProps = Omit<ImageProps, 'source'> & { source?: ImageURISource }

export function isFitted(props: ImageProps): props is FittedPictureProps {
  const { source, src, blurRadius, defaultSource } = props
  const { shadowOffset, ...style } = StyleSheet.flatten(props.style) ?? {}
  const hasMore = src || blurRadius || defaultSource || props.tintColor || style.tintColor || shadowOffset
  const isAddress = source === undefined || (typeof source === 'object' && !Array.isArray(source))
  return isAddress && !hasMore && (props.resizeMode ?? style.resizeMode ?? 'cover') in FITS
}

export function FittedPicture({
  source: { uri, width, height } = {},
  resizeMode,
  style,
  onLoadStart: _browsersTellNone,
  onLoad,
  onError,
  onLoadEnd,
  draggable = false,
  ...props
}: FittedPictureProps & { draggable?: boolean }) {
  const { resizeMode: ownMode, ...box } = StyleSheet.flatten(style) ?? {}
  const fit = FITS[(resizeMode ?? ownMode ?? 'cover') as keyof typeof FITS]
  const tellLoaded: ReactEventHandler<HTMLImageElement> = ({ currentTarget: picture }) => {
    picture.style.visibility = ''
    const size = { width: picture.naturalWidth, height: picture.naturalHeight }
    onLoad?.({ nativeEvent: { source: { uri, ...size } } } as never)
    onLoadEnd?.()
  }
  const tellFailed: ReactEventHandler<HTMLImageElement> = ({ currentTarget: picture }) => {
    // Browsers would draw a sign in its place.
    picture.style.visibility = 'hidden'
    onError?.({ nativeEvent: { error: `The picture ${uri} can't be shown` } } as never)
    onLoadEnd?.()
  }
  return (
    <View {...(props as object)} style={[styles.box, { width, height }, box]}>
      {uri ? (
        <img
          ref={endWithView}
          src={uri}
          alt=""
          draggable={draggable}
          onLoad={tellLoaded}
          onError={tellFailed}
          style={LOOKS[fit]}
        />
      ) : null}
    </View>
  )
}

/** Browsers go on loading what has left the page, and the reader waits for what he has chosen in it. */
const endWithView = (picture: HTMLImageElement) => () =>
  // What is only hidden stays on the page.
  queueMicrotask(() => {
    if (picture.isConnected || picture.complete) return
    // Chromium keeps a picture that loses its address off the page, and with it the whole screen around it.
    picture.remove()
    picture.removeAttribute('src')
  })

const styles = StyleSheet.create({ box: { flexBasis: 'auto' } })

const lookOf = (objectFit: (typeof FITS)[keyof typeof FITS]) =>
  ({
    position: 'absolute',
    inset: 0,
    width: '100%',
    height: '100%',
    borderRadius: 'inherit',
    objectFit,
  }) as const
const LOOKS = { cover: lookOf('cover'), contain: lookOf('contain'), fill: lookOf('fill') }
