/** A picture that fingers enlarge. One that can't be had from its address is fetched once, and then shown from the device. */
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { PagePicture } from '../../../host/images/PagePicture'
import { useNetworkReturn } from '../../../host/network/useNetworkReturn'
import type { GalleryItem } from '../../../lib/store/model/GalleryItem'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { FileUtils } from '../../../lib/utils/FileUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { ZoomView, type ZoomViewProps } from '../../folivox/article/graph/ZoomView'
import type { Size } from '../../folivox/pages-layout-manager/pageTypes'
import { pictureSize } from '../../shared/image/ImageComponent'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'

/** As large as fits into the view. */
const WHOLE = 1
/**
 * However small a picture is, it can't be shrunk below a quarter of the size that fits the view.
 */
const SMALLEST = 0.25
const MAGNIFICATION = 3
const LEAST_MAGNIFICATION_ON_ANDROID = 1.8

/** From the side of an enlarged picture, where the browser doesn't turn to its neighbour by itself. */
type Swipes = Pick<ZoomViewProps, 'onSwipeLeft' | 'onSwipeRight'>

/** `label` is the picture's name. */
export function GalleryImage({ item, label, ...swipes }: { item: GalleryItem; label: string } & Swipes) {
  // Unknown until the first layout. The picture waits for it, as its scale depends on it.
  const [view, setView] = useState<Size>()
  const { found, isLoading, onError } = usePicture(item.url)
  return (
    <View
      role="img"
      aria-label={label}
      style={styles.page}
      onLayout={({ nativeEvent }) => setView(nativeEvent.layout)}
    >
      {isLoading && <ProgressCircle spinnerColor={colors.white} />}
      {view && found && (
        <ZoomedPicture
          key={`${found.address} ${view.width} ${view.height}`}
          {...found}
          view={view}
          {...zoomBounds(item)}
          {...swipes}
          onError={onError}
        />
      )}
    </View>
  )
}

/**
 * `view` is the room there is and `picture` the picture's own size; the zooms are relative to the
 * size that fits the view.
 */
type ZoomedPictureProps = Swipes & {
  address: string
  view: Size
  picture: Size
  minZoom: number
  maxZoom: number
  onError: () => void
}

function ZoomedPicture({ address, view, picture, onError, ...zoom }: ZoomedPictureProps) {
  // The smaller ratio lets both sides fit. A picture of 800 by 600 in a view of 400 by 700 gives
  // 0.5 and 1.17, so it is drawn at 400 by 300.
  const scale = Math.min(view.width / picture.width, view.height / picture.height)
  const content = { width: picture.width * scale, height: picture.height * scale }
  return (
    <ZoomView
      index={0}
      size={{ width: view.width, height: view.height }}
      contentSize={content}
      isCentred
      zoom={WHOLE}
      wholeZoom={WHOLE}
      {...zoom}
      autoZoomValue={zoom.maxZoom}
      singleTapToZoom={() => false}
      onScaleChange={() => {}}
      onExtraTap={() => false}
      onLoaded={() => {}}
      renderContent={() => <PagePicture uri={address} isFirst style={styles.picture} onError={onError} />}
    />
  )
}

/** What is smaller than the screen can be seen in its own size. */
export function zoomBounds({ width, height }: Pick<GalleryItem, 'width' | 'height'>) {
  const area = DeviceUtils.getSafeArea()
  // The share of the screen that the picture fills in its own size, at least 0.25. A missing or
  // zero side counts as the whole.
  const own = width && height ? Math.max(width / area.width, height / area.height, SMALLEST) : WHOLE
  // Pictures larger than the screen start from the whole, so `minZoom` never exceeds 1.
  const minZoom = Math.min(own, WHOLE)
  const least = PlatformUtils.isAndroid() ? LEAST_MAGNIFICATION_ON_ANDROID : 0
  return { minZoom, maxZoom: Math.max(MAGNIFICATION * minZoom, least) }
}

/** The next way is tried when one has failed. */
const WAYS: readonly ((url: string) => string | Promise<string>)[] = [url => url, fetchPicture]

/**
 * `failures` is both the count of failed ways and the index of the next one: 0 takes the address
 * as it is, 1 fetches the picture, 2 finds no way and gives up.
 */
function usePicture(url: string) {
  const [failures, setFailures] = useState(0)
  const [found, setFound] = useState<{ address: string; picture: Size }>()
  useEffect(() => {
    const way = WAYS[failures]
    if (!way) return
    // An answer that comes after the address has changed, a further failure or the end of the view
    // must not touch the state.
    let isWanted = true
    const find = async () => {
      const address = await way(url)
      return { address, picture: await pictureSize(address) }
    }
    find().then(
      result => isWanted && setFound(result),
      () => isWanted && setFailures(failures + 1),
    )
    return () => {
      isWanted = false
    }
  }, [url, failures])
  // After both ways have failed, 2 goes back to 0 and the search begins anew. With 0 or 1 the
  // count stays, so an attempt under way isn't disturbed.
  useNetworkReturn(!found, () => setFailures(count => (count < WAYS.length ? count : 0)))
  const onError = () => {
    // A picture whose size was found can still fail when drawn. Forgetting it brings the circle
    // back while the next way is tried.
    setFound(undefined)
    setFailures(failures + 1)
  }
  return { found, isLoading: !found && failures < WAYS.length, onError }
}

/** The address of what lies on the device then. */
async function fetchPicture(url: string): Promise<string> {
  // Such an address holds the picture itself, so there is nothing to fetch.
  if (StringUtils.isImageBase64(url)) return url
  const { respInfo, path } = await FileUtils.fetch(url, { cacheEnabled: true })
  // Thrown so that an error status counts as a failed way, and the error's page isn't taken for a
  // picture.
  if (!FileUtils.isComplete(respInfo.status)) throw new Error(`The picture can't be had: ${respInfo.status}`)
  return `file://${path()}`
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  picture: { position: 'absolute', inset: 0 },
})
