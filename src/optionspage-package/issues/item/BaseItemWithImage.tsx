/** An item with the front page of its issue. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { LinearGradient } from '../../../host/gradient/LinearGradient'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../../../views/shared/css/Css'
import { CssHelper } from '../../style/CssHelper'
import { commonStyles } from '../../style/commonStyles'
import { BaseItem, type BaseItemProps } from './BaseItem'
import { IssueImage } from './IssueImage'

/**
 * Whatever `BaseItem` takes can be given here too; only the picture's own settings are picked out
 * below, and the rest goes on to it untouched.
 */
export type BaseItemWithImageProps = BaseItemProps & {
  /** Of the box around the picture. */
  imageParentStyle?: StyleProp<ViewStyle>
  /** Of each layer. */
  imageStyle?: StyleProp<object>
  imageGraphStyle?: StyleProp<object>
  imageTextStyle?: StyleProp<object>
  /** The front page as two sharp layers. */
  showHighRes?: boolean
  /** Makes the picture paler towards its foot. */
  showGradient?: boolean
}

export function BaseItemWithImage({
  imageParentStyle,
  imageStyle,
  imageGraphStyle,
  imageTextStyle,
  showHighRes,
  showGradient = false,
  children,
  ...props
}: BaseItemWithImageProps) {
  // Read but not taken out of `props`, so `BaseItem` still gets both `item` and `cssPrefix`
  // through the spread.
  const { item, cssPrefix: cssKey = '' } = props
  // Merges a layer's style with the class of its name. `IssueImage` puts the result behind
  // `imageStyle`, so where both set a value the layer's own wins. Without `showHighRes` it draws
  // the single low picture, and neither result is used.
  const layerStyle = (name: string, style: StyleProp<object>) =>
    CssHelper.flatten(style as never, [`opt-issue-item-image-${name}`], { cssKey })
  return (
    <BaseItem {...props}>
      <Css classes={['opt-issue-item-image-container']} cssKey={cssKey}>
        <View style={[commonStyles.container, imageParentStyle]}>
          <Css classes={['opt-issue-item-image']} cssKey={cssKey}>
            <IssueImage
              item={item}
              showHighRes={showHighRes}
              style={imageStyle}
              graphStyle={layerStyle('graph', imageGraphStyle)}
              textStyle={layerStyle('text', imageTextStyle)}
            />
          </Css>
          {showGradient && <Paling cssKey={cssKey} />}
        </View>
      </Css>
      {children}
    </BaseItem>
  )
}

/**
 * Three stops from clear to white, for when the stylesheet gives no list of colours.
 */
const PALE = [colors.white_transparent_0, colors.white_transparent_40, colors.white]

/**
 * `backgroundColor` is split off because the class can hold a list of colours in it, which a plain
 * style can't take. A list becomes the stops of the gradient; a single colour or none leads to
 * `PALE`. The other values of the class follow `absoluteFill` and can move the gradient.
 */
function Paling({ cssKey }: { cssKey: string }) {
  const { backgroundColor, ...style } = CssHelper.getStyleObjByCssClasses(['opt-issue-item-image-gradient'], {
    cssKey,
  })
  const chosen: unknown = backgroundColor
  return (
    <LinearGradient
      colors={Array.isArray(chosen) ? chosen : PALE}
      style={[StyleSheet.absoluteFill, style as ViewStyle]}
    />
  )
}
