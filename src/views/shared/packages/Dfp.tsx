/**
 * Ads of the Google Ad Manager. Its tag runs in a page of the publisher's, whose address the launch setting `adPage` names:
 * there it has an origin and storage of its own. Without that page each request is answered as one for which there is no ad.
 *
 * The page gets `unit`, `width`, `height` and `targeting` (JSON) in its address, and what the reader allows: `npa` is "1" when no
 * advertisement may be chosen for him, `gdpr_consent` and `us_privacy` are his answers as the IAB writes them. It posts
 * {"type": "filled"} or {"type": "empty"}, and has a function `refreshAd`. It needs the app's `bridge.js` for that.
 */
import {
  type ComponentRef,
  type ComponentType,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { View } from 'react-native'
import { useSeenAgain } from '../../../host/animation/visits'
import { back } from '../../../host/back/Back'
import { launchSettings } from '../../../host/launch/LaunchSettings'
import { FocusScope } from '../../../host/modal/FocusScope'
import { useNetworkReturn } from '../../../host/network/useNetworkReturn'
import { type LoadRequest, WebView, type WebViewHandle } from '../../../host/webview/WebView'
import { getCMPScript } from '../../../lib/consent/adPageScripts'
import {
  getTCConsentString,
  getUSPConsentString,
  isAdTrackingAllowed,
} from '../../../lib/consent/consentState'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { parseRecord } from '../../../lib/utils/json'
import type {
  DfpBannerHandle,
  DfpBannerProps,
  DfpRequest,
  Packages,
} from '../../../lib/utils/packages/contracts'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { VelmoraPlatformUtils } from '../../../lib/utils/VelmoraPlatformUtils'

type Size = { width: number; height: number }
type Slot = { unit: string; size: Size; targeting?: Record<string, unknown> }

const SIZES: Record<NonNullable<DfpBannerProps['bannerSize']>, Size> = {
  banner: { width: 320, height: 50 },
  mediumRectangle: { width: 300, height: 250 },
}

/** Milliseconds. A page that says nothing has none. */
const LONGEST_ANSWER = 20_000

const noAd = (adUnit: string) => new Error(`There is no ad for ${adUnit}`)

// One place for an ad

type AdPageProps = { slot: Slot; ref?: Ref<DfpBannerHandle>; onAnswer(isFilled: boolean): void }

function AdPage({ slot, ref, onAnswer }: AdPageProps) {
  const { unit, size, targeting } = slot
  const page = useRef<WebViewHandle>(null)
  const [isMissing, setMissing] = useState(false)
  useNetworkReturn(isMissing, () => page.current?.reload())
  useImperativeHandle(
    ref,
    () => ({
      reload() {
        if (isMissing) page.current?.reload()
        else page.current?.injectJavaScript('refreshAd();')
      },
    }),
    [isMissing],
  )
  const patience = launchSettings.adPage ? LONGEST_ANSWER : 0
  const silence = useRef<ReturnType<typeof setTimeout>>(undefined)
  const giveUp = useEffectEvent(() => onAnswer(false))
  useEffect(() => {
    silence.current = setTimeout(() => giveUp(), patience)
    return () => clearTimeout(silence.current)
  }, [patience])
  const answer = (isFilled: boolean) => {
    clearTimeout(silence.current)
    onAnswer(isFilled)
  }
  if (!launchSettings.adPage) return null
  const uri = StringUtils.appendParams(launchSettings.adPage, {
    unit,
    ...size,
    targeting: targeting && JSON.stringify(targeting),
    npa: isAdTrackingAllowed() ? 0 : 1,
    gdpr_consent: getTCConsentString() || undefined,
    us_privacy: getUSPConsentString() || undefined,
  })
  return (
    <WebView
      ref={page}
      kind="advertisement"
      source={{ uri }}
      scrollEnabled={false}
      // The browser has a page of its own to say what is wrong.
      style={{ flex: 1, opacity: isMissing ? 0 : 1 }}
      injectedJavaScriptBeforeContentLoaded={getCMPScript()}
      onShouldStartLoadWithRequest={openOutside}
      onError={() => {
        setMissing(true)
        answer(false)
      }}
      onLoadEnd={({ error }) => setMissing(error !== undefined)}
      onMessage={({ data }) => {
        const { type } = parseRecord(data)
        if (type === 'filled' || type === 'empty') answer(type === 'filled')
      }}
    />
  )
}

/** The ad stays where it is, and its scripts open nothing by themselves. */
function openOutside({ url, isByHand }: LoadRequest): false {
  if (isByHand) VelmoraPlatformUtils.openURL(url)
  return false
}

function Banner({ ref, adUnitID, bannerSize = 'banner', dimensions, targeting, ...props }: DfpBannerProps) {
  const size = dimensions ?? SIZES[bannerSize]
  const place = useRef<ComponentRef<typeof View>>(null)
  const page = useRef<DfpBannerHandle>(null)
  useSeenAgain(place, () => page.current?.reload())
  useImperativeHandle(ref, () => ({ reload: () => page.current?.reload() }), [])
  return (
    <View ref={place} style={[size, { alignSelf: 'center' }]}>
      <AdPage
        ref={page}
        slot={{ unit: adUnitID, size, targeting }}
        onAnswer={isFilled => {
          if (isFilled) props.onAdViewDidReceiveAd?.()
          else props.onDidFailToReceiveAdWithError?.(noAd(adUnitID))
        }}
      />
    </View>
  )
}

// The one that fills the screen: it loads out of sight

type FullAd = {
  /** Each request has a page of its own, also for the same unit. */
  id: number
  slot: Slot
  isShown: boolean
  onAnswer(isFilled: boolean): void
  onClose?: () => void
}

let fullAd: FullAd | undefined
let requests = 0
const listeners = new Set<() => void>()

function change(ad?: FullAd) {
  fullAd = ad
  for (const listener of listeners) listener()
}

function listen(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

const Interstitial: Packages['Dfp']['Interstitial'] = {
  loadAdFromAdUnitId: ({ adUnitId: unit, targeting }: DfpRequest) =>
    new Promise((resolve, reject) => {
      if (!launchSettings.adPage || fullAd?.isShown) return reject(noAd(unit))
      // The one before hasn't come so far.
      fullAd?.onAnswer(false)
      const { width, height } = DeviceUtils.getScreenDimensions()
      const onAnswer = (isFilled: boolean) => {
        if (isFilled) return resolve()
        reject(noAd(unit))
        if (fullAd?.onAnswer === onAnswer && !fullAd.isShown) change()
      }
      change({ id: ++requests, slot: { unit, size: { width, height }, targeting }, isShown: false, onAnswer })
    }),
  showAd(onClose) {
    if (fullAd) change({ ...fullAd, isShown: true, onClose })
    else onClose?.()
  },
}

function close() {
  const { onClose } = fullAd ?? {}
  change()
  onClose?.()
}

function Container({ CloseButton }: { CloseButton: ComponentType<{ onClose(): void }> }) {
  const ad = useSyncExternalStore(listen, () => fullAd)
  const isShown = ad?.isShown ?? false
  useEffect(() => {
    if (!isShown) return
    return back.onBack(() => {
      close()
      return true
    }, true)
  }, [isShown])
  if (!ad) return null
  const visibility = isShown ? 'visible' : 'hidden'
  return (
    <View style={[FILLING, { visibility } as object]}>
      <FocusScope isActive={isShown} style={{ flex: 1 }}>
        <AdPage key={ad.id} slot={ad.slot} onAnswer={ad.onAnswer} />
        <CloseButton onClose={close} />
      </FocusScope>
    </View>
  )
}

const FILLING = { position: 'absolute', inset: 0, backgroundColor: '#000000' } as const

export const Dfp: Packages['Dfp'] = { Banner, Interstitial, Container }
