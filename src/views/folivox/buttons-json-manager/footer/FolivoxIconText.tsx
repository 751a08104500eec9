/** A short text inside an icon, such as the day in a calendar. */
import { memo, useEffect, useState } from 'react'
import { View } from 'react-native'
import type { ClassList } from '../../../../lib/style/Look'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { FOOTER_TEXT_SIZE, footerStyles } from './footerStyles'

type FolivoxIconTextProps = {
  /** Of the icon. */
  width: number
  height: number
  text: string
  foregroundColor?: string
  cssClasses?: ClassList
  cssParentClasses?: ClassList
}

/** Below the middle, where a calendar has its days. */
const LOWERED = 4

export const FolivoxIconText = memo(function FolivoxIconText({
  width,
  height,
  text,
  foregroundColor,
  cssClasses,
  cssParentClasses,
}: FolivoxIconTextProps) {
  const textHeight = useFirstHeight(text, width)
  if (textHeight === undefined) return null
  return (
    <Css classes={cssParentClasses}>
      <View style={[footerStyles.imageTextParent, { width, bottom: (height - textHeight) / 2 - LOWERED }]}>
        <Css classes={cssClasses}>
          <FontText
            // The icon has no more room for larger letters.
            allowFontScaling={false}
            style={[footerStyles.imageText, { color: foregroundColor, textAlignVertical: 'bottom' }]}
          >
            {text}
          </FontText>
        </Css>
      </View>
    </Css>
  )
})

/** One line is as high as another: it is measured once. */
function useFirstHeight(text: string, width: number): number | undefined {
  const [height, setHeight] = useState<number>()
  const [first] = useState({ text, width })
  useEffect(() => {
    let isShown = true
    const look = { fontSize: FOOTER_TEXT_SIZE, allowFontScaling: false }
    StringUtils.textSize(first.text, first.width, look).then(size => {
      if (isShown) setHeight(size?.height)
    })
    return () => {
      isShown = false
    }
  }, [first])
  return height
}
