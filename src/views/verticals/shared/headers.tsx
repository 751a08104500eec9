/** What stands in the headers of the listings. */
import { CommonActions } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import type { Navigator } from '../../../lib/navigation/NavigationService'
import { Type } from '../../../lib/style/fonts'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'
import { ImageComponent } from '../../shared/image/ImageComponent'
import { ScreenHeading } from '../../shared/screen/ScreenHeading'
import { inkOf } from './inkOf'

/**
 * The image takes its size from the box around it by flex, so the box has to stretch to the
 * header's height.
 */
export function _getLogo(url: string): ReactNode {
  return (
    <View style={styles.logo}>
      <Css classes={['navigation-header-logo']}>
        <ImageComponent source={url} resizeMode="contain" style={styles.full} />
      </Css>
    </View>
  )
}

/**
 * Without a navigator the button is still drawn, but a press does nothing. The arrow is turned for
 * languages written from right to left, where back points the other way.
 */
export function _getHeaderLeftButtonsBackButtonOnly(
  navigation: Navigator | undefined,
  color: string,
): ReactNode {
  // HeaderGlyph makes the same distinction for its icon: 16 in a button of 30 on an iPhone, 24 in
  // one of 40 elsewhere. Change the two together.
  const size = PlatformUtils.isiPhone() ? 30 : 40
  return (
    <VelmoraButton
      aria-label={strings('btn_back')}
      onPress={() => navigation?.dispatch(CommonActions.goBack())}
      style={[styles.round, { width: size, height: size, backgroundColor: Css.getDefaultBackgroundColor() }]}
    >
      <HeaderGlyph name={PlatformUtils.isRTL() ? 'arrow-forward' : 'arrow-back'} color={inkOf(color)} />
    </VelmoraButton>
  )
}

/** Without a glyph when its name is empty. */
export function _getHeaderRightButton(
  color: string,
  iconName: string,
  text: string,
  onPress: () => void,
): ReactNode {
  // Text and glyph go through inkOf alike, so that both stay legible on the theme's background in
  // the dark.
  return (
    <VelmoraButton
      onPress={onPress}
      style={[styles.labelled, { backgroundColor: Css.getDefaultBackgroundColor() }]}
    >
      <FontText style={{ color: inkOf(color) }}>{text}</FontText>
      {iconName !== '' && <HeaderGlyph name={iconName} color={inkOf(color)} />}
    </VelmoraButton>
  )
}

/** Lies behind the buttons at the sides, so that it stays in the middle. */
export function _getHeader(
  title: string,
  subtitle: string,
  onPress: (() => void) | undefined,
  image: string,
): ReactNode {
  // The title takes the theme's foreground, not the listing's colour as the buttons do.
  const color = Css.getDefaultForegroundColor()
  // Built once for both forms below. A long title stays on one line and shrinks to half its size
  // at the least, from 17 to 8.5, before it is cut off.
  const content = (
    <>
      <FontText
        type={Type.medium}
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.5}
        style={{ fontSize: 17, color, maxWidth: '100%' }}
      >
        {title}
      </FontText>
      <View style={styles.subtitle}>
        <FontText style={{ fontSize: 8, fontStyle: 'italic', color }}>{subtitle}</FontText>
        {image !== '' && (
          <Css classes={['navigation-header-logo']}>
            <ImageComponent source={image} resizeMode="contain" style={styles.maker} />
          </Css>
        )}
      </View>
    </>
  )
  // Only a title that can be pressed becomes a button; otherwise a plain view keeps the same place
  // and announces no action.
  return (
    <>
      <ScreenHeading name={title} />
      {onPress ? (
        <VelmoraButton aria-label={title} onPress={onPress} style={styles.center}>
          {content}
        </VelmoraButton>
      ) : (
        <View style={styles.center}>{content}</View>
      )}
    </>
  )
}

/**
 * Takes the colour as it is, so callers apply inkOf first.
 */
function HeaderGlyph({ name, color }: { name: string; color: string }) {
  const size = PlatformUtils.isiPhone() ? 16 : 24
  return <VelmoraIcon type={VelmoraIconType.MATERIAL_ICONS} name={name} size={size} color={color} />
}

/**
 * A third of the width is kept free on either side of the title: of 400 points, 132 each, which
 * leaves 136 for the text. The radius of 40 is more than half of either button size, so the back
 * button is round in both.
 */
const styles = StyleSheet.create({
  logo: { flex: 1, alignSelf: 'stretch', marginHorizontal: 25, marginVertical: 5 },
  full: { flex: 1 },
  round: { alignItems: 'center', justifyContent: 'center', borderRadius: 40, marginHorizontal: 5 },
  labelled: {
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 40,
    marginHorizontal: 10,
    paddingHorizontal: 10,
  },
  center: {
    ...StyleSheet.absoluteFill,
    zIndex: -1,
    alignItems: 'center',
    justifyContent: 'center',
    // The buttons have the rest.
    paddingHorizontal: '33%',
  },
  subtitle: { flexDirection: 'row', alignItems: 'flex-end' },
  maker: { width: 39, height: 14 },
})
