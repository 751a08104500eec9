/** Pictures from any address, also of files on the device. */
import { type Ref, useContext, useEffect, useRef, useState } from 'react'
import type { ImageInstance, ImageProps, ImageSourcePropType, ImageURISource } from 'react-native'
import { StyleSheet, Image as WebImage } from 'react-native-web'
import TextAncestorContext from 'react-native-web/dist/exports/Text/TextAncestorContext.js'
import { keptPictures } from '../../images/keptPictures.ts'
import { localImages } from '../../images/LocalImages.ts'
import { useNetworkReturn } from '../../network/useNetworkReturn.ts'
import { FittedPicture, isFitted } from './FittedPicture.tsx'

export const Image: typeof WebImage = /* @__PURE__ */ Object.assign(Picture, {
  ...WebImage,
  displayName: 'Image',
  getSize: (uri: string, ...callbacks: []) => WebImage.getSize(localImages.source(uri), ...callbacks),
  prefetch: (uri: string) => WebImage.prefetch(localImages.source(uri)),
})

type Props = ImageProps & { ref?: Ref<ImageInstance> }
type Size = { width: number; height: number }

function Picture(props: Props) {
  const { source } = props
  return isOfManyScreens(source) ? <KeptPicture {...props} source={source} /> : <FetchedPicture {...props} />
}

type SharedSource = ImageURISource & { uri: string }

/** Their sources say how they use caches. */
function isOfManyScreens(source: Props['source']): source is SharedSource {
  return typeof source === 'object' && 'uri' in source && !!source.uri && source.cache !== undefined
}

/** Milliseconds for the site of a picture that is on the device, too. */
const PATIENCE = 1000

/** On the next days without a network it is there all the same, and while its site is silent. */
function KeptPicture({
  source,
  onLoad,
  onError,
  ...props
}: Omit<Props, 'source'> & { source: SharedSource }) {
  const [found, setFound] = useState<{ uri: string; of: string }>()
  const { uri } = source
  const isFound = found?.of === uri
  const isThere = useRef(false)
  const showKept = async () => {
    const kept = await keptPictures.find(uri).catch(() => undefined)
    if (kept && !isThere.current) setFound({ uri: kept, of: uri })
    return kept
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: each picture has its own time
  useEffect(() => {
    isThere.current = false
    const timer = setTimeout(async () => {
      // What comes late is for the next start.
      if (!isThere.current && (await showKept())) keptPictures.keep(uri, addressOf(uri, source.cache))
    }, PATIENCE)
    return () => clearTimeout(timer)
  }, [uri])
  return (
    <FetchedPicture
      {...props}
      key={isFound ? found.uri : uri}
      source={isFound ? { ...source, uri: found.uri } : source}
      onLoad={event => {
        isThere.current = true
        if (!isFound) keptPictures.keep(uri, addressOf(uri, source.cache))
        onLoad?.(event)
      }}
      onError={async event => {
        if (isFound || !(await showKept())) onError?.(event)
      }}
    />
  )
}

function FetchedPicture(props: Props) {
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

/** Browsers ask for each picture only once. One that couldn't be had is drawn anew when the network may be back. */
function PlainPicture({ source, onLoad, onError, ...props }: Props) {
  const isInText = useContext(TextAncestorContext)
  const [attempt, setAttempt] = useState(1)
  const [failed, setFailed] = useState(0)
  useNetworkReturn(failed > 0, () => setAttempt(failed + 1))
  const hasLabel = props['aria-label'] || props.accessibilityLabel || props.alt
  const drawn: Props = {
    role: hasLabel ? 'img' : undefined,
    ...props,
    source: shown(source),
    onLoad(event) {
      setFailed(0)
      onLoad?.(event)
    },
    onError(event) {
      setFailed(attempt)
      onError?.(event)
    },
  }
  // Some browsers go on drawing a picture in the colour that it had at first.
  const { tintColor = props.tintColor } = StyleSheet.flatten(props.style) ?? {}
  const key = `${attempt} ${String(tintColor)}`
  return !isInText && isFitted(drawn) ? (
    <FittedPicture key={key} {...drawn} />
  ) : (
    <WebImage key={key} {...drawn} />
  )
}

function shown(source: ImageSourcePropType | undefined): ImageSourcePropType | undefined {
  if (typeof source !== 'object' || !('uri' in source) || !source.uri) return source
  return { ...source, uri: addressOf(source.uri, source.cache) }
}

function addressOf(uri: string, cache: ImageURISource['cache']): string {
  const address = localImages.source(uri)
  return cache === 'reload' ? pastCaches(address) : address
}

const START = Date.now()

/**
 * Browsers show a picture that they have without asking its server, unless its address is a new one. It changes with each
 * start: pictures that many screens have don't come anew with each, and stay when the network goes.
 */
function pastCaches(uri: string): string {
  if (!/^https?:/.test(uri)) return uri
  const address = new URL(uri)
  address.search += `${address.search ? '&' : '?'}time=${START}`
  return address.href
}
