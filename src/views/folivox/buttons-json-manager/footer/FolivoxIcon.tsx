/** One icon, as large as its place allows: a picture of the app or of the paper, or a glyph. */
import { memo, useState } from 'react'
import { View } from 'react-native'
import type { ButtonIcon } from '../../../../lib/buttons/models/Icon'
import type { ClassList } from '../../../../lib/style/Look'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { FolivoxIconText } from './FolivoxIconText'
import { footerStyles } from './footerStyles'

export type FolivoxIconProps = {
  icon?: ButtonIcon
  /** The app's own, for when the paper's picture can't be had. */
  ownIcon?: ButtonIcon
  /** Of the paper's own pictures only the text inside. */
  foregroundColor?: string
  /** Stands inside the icon. */
  iconText?: string
  /** The font of a glyph. */
  library?: string
  /** Else it stands at the bottom, above its label. */
  center?: boolean
  cssIconClasses?: ClassList
  cssTextClasses?: ClassList
  cssTextParentClasses?: ClassList
}

type Size = { width: number; height: number }

const GLYPH_SHARE = 0.8

export const FolivoxIcon = memo(function FolivoxIcon({ center = false, ...props }: FolivoxIconProps) {
  const [layout, setLayout] = useState<Size>()
  return (
    <View
      style={[footerStyles.imageParent, { justifyContent: center ? 'center' : 'flex-end' }]}
      onLayout={({ nativeEvent }) => {
        const { width, height } = nativeEvent.layout
        // Another screen may cover this one.
        if (width > 0 && height > 0) setLayout({ width, height })
      }}
    >
      {layout && <FittedIcon {...props} {...layout} />}
    </View>
  )
})

function FittedIcon({
  width,
  height,
  icon,
  ownIcon,
  foregroundColor,
  iconText,
  library,
  cssIconClasses,
  cssTextClasses,
  cssTextParentClasses,
}: FolivoxIconProps & Size) {
  const isOwnPicture = typeof icon === 'object' && 'width' in icon
  const drawnHeight = isOwnPicture ? icon.height * Math.min(width / icon.width, height / icon.height) : height
  return (
    <View style={{ width, height: drawnHeight, alignItems: 'center', justifyContent: 'center' }}>
      <Css classes={cssIconClasses}>
        <ImageIconChooser
          type={library}
          name={typeof icon === 'string' ? icon : undefined}
          iconStyle={{ fontSize: GLYPH_SHARE * Math.min(width, height), color: foregroundColor }}
          imageStyle={{ width, height: drawnHeight, ...(isOwnPicture && { tintColor: foregroundColor }) }}
          resizeMode="contain"
          source={icon}
          fallback={ownIcon === icon ? undefined : { source: ownIcon, tintColor: foregroundColor }}
        />
      </Css>
      {iconText ? (
        <FolivoxIconText
          width={width}
          height={drawnHeight}
          text={iconText}
          foregroundColor={foregroundColor}
          cssClasses={cssTextClasses}
          cssParentClasses={cssTextParentClasses}
        />
      ) : null}
    </View>
  )
}
