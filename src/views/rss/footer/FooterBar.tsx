/**
 * Around each screen of the news: over its bottom edge lie the banner of the screen in view and the footer's buttons. They
 * make way while the reader scrolls down.
 */
import {
  type ReactNode,
  useCallback,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { Animated, LayoutAnimation, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { CommonSize } from '../../../host/react-native/texts/CommonSize'
import { EventRegister } from '../../../lib/core/EventRegister'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Css } from '../../shared/css/Css'
import { RSS_HEADER_HEIGHT } from '../layouts/rssBaseStyle'
import { FooterBanner } from './FooterBanner'
import { FooterContext } from './FooterContext'
import { FooterElement } from './FooterElement'

type FooterBarProps = {
  /** Only those whose place is in the footer are shown. */
  items?: readonly DrawerItem[]
  height?: number
  /** The active button has the two colours the other way round. */
  backgroundColor?: string
  textColor?: string
  onItemClick?: (item: DrawerItem) => void
  /** Also under pictures. */
  displayTextAlways?: boolean
  /** The screen. */
  Content?: ReactNode
  /** Of several screens side by side, only the one in view has an advertisement. */
  isInView?: () => boolean
  style?: StyleProp<ViewStyle>
}

/** In milliseconds. */
const SLIDE = 300

const ALWAYS = ['1', '2']
const IN_PORTRAIT = '3'
const IN_LANDSCAPE = '4'

export function FooterBar({
  items = [],
  height = RSS_HEADER_HEIGHT,
  backgroundColor = colors.white,
  textColor = colors.black,
  onItemClick,
  displayTextAlways = false,
  Content,
  isInView = () => true,
  style,
}: FooterBarProps) {
  Css.use()
  const footerStyle = Css.getStyleObjByCssClasses(['rss-footer']) as ViewStyle
  const barHeight = Number(footerStyle.height ?? height)
  const shown = items.filter(isShown)
  const { screen, covered, setCovered, offset, slideTo, onStackLayout } = useFooterStack(
    barHeight,
    shown.length > 0,
    isInView,
  )
  const cover = useMemo(() => ({ height: covered, setHeight: setCovered }), [covered, setCovered])

  return (
    <FooterContext value={cover}>
      <View style={[styles.full, styles.steady]}>
        <View style={styles.full}>{Content}</View>
        <Animated.View
          style={[styles.stack, { transform: [{ translateY: offset }] }]}
          onLayout={({ nativeEvent }) => onStackLayout(nativeEvent.layout.height)}
        >
          <FooterBanner key={screen?.adUnitId} item={screen} configuration={BANNER_PLACE} />
          {shown.length > 0 && (
            <VelmoraFooter style={footerStyle} onFocus={() => slideTo(0)}>
              <Css classes={['rss-footer-tab']}>
                <VelmoraFooterTab style={[styles.tab, { height: barHeight, backgroundColor }, style]}>
                  <CommonSize>
                    {shown.map((item, index) => (
                      <FooterElement
                        key={item.routeKey}
                        {...{ item, index, onItemClick, backgroundColor, displayTextAlways }}
                        foregroundColor={textColor}
                        isActive={screen?.drawerItemKey === item.drawerItemKey}
                      />
                    ))}
                  </CommonSize>
                </VelmoraFooterTab>
              </Css>
            </VelmoraFooter>
          )}
        </Animated.View>
      </View>
    </FooterContext>
  )
}

const BANNER_PLACE = { screen: 'grid', position: 'bottom' } as const

function isShown({ position = '' }: DrawerItem): boolean {
  return ALWAYS.includes(position) || position === (DeviceUtils.isPortrait() ? IN_PORTRAIT : IN_LANDSCAPE)
}

/** Where the banner and the buttons are, and how much they cover. Whether they slide is settled at the start. */
function useFooterStack(barHeight: number, hasItems: boolean, isInView: () => boolean) {
  const [screen, setScreen] = useState<DrawerItem>()
  const [covered, setCovered] = useState(barHeight)
  const [offset] = useState(() => new Animated.Value(0))
  const stack = useRef({ height: barHeight, target: 0 })
  const [atStart] = useState({ barHeight, hasItems })
  const follow = useEffectEvent((item?: DrawerItem) => setScreen(isInView() ? item : undefined))

  const onStackLayout = (height: number) => {
    stack.current.height = height
    setCovered(height - stack.current.target)
  }

  const slideTo = useCallback(
    (target: number) => {
      if (target === stack.current.target) return
      stack.current.target = target
      offset.stopAnimation()
      Animated.timing(offset, { toValue: target, duration: SLIDE, useNativeDriver: true }).start(
        ({ finished }) => {
          if (!finished) return
          LayoutAnimation.linear()
          setCovered(stack.current.height - target)
        },
      )
    },
    [offset],
  )

  // The screens inside tell that they are active before an ordinary effect of this bar would listen.
  useLayoutEffect(() => {
    const listeners = [
      EventRegister.on('LIST_VERTICAL_SCROLLING', ({ step }) => {
        if (atStart.hasItems) slideTo(step < 0 ? 0 : atStart.barHeight)
      }),
      EventRegister.on('RSS_ACTIVE_SCREEN', ({ item }) => {
        follow(item)
        slideTo(0)
      }),
    ]
    return () => {
      for (const listener of listeners) EventRegister.rm(listener)
      offset.stopAnimation()
    }
  }, [offset, atStart, slideTo])

  return { screen, covered, setCovered, offset, slideTo, onStackLayout }
}

export const VelmoraFooter = View
export const VelmoraFooterTab = View

const styles = StyleSheet.create({
  full: { flex: 1 },
  /** Browsers would bring a hidden button into view by moving the whole screen, which then stays there. */
  steady: { overflow: 'clip' } as object,
  stack: { position: 'absolute', start: 0, end: 0, bottom: 0 },
  tab: { flexDirection: 'row' },
})
