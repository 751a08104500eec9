/** The credits under an article and under the index. */
import type { Ref } from 'react'
import { View, type ViewInstance } from 'react-native'
import type { Hr } from '../../../../lib/buttons/models/Hr'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { LINE_PADDING } from '../../../shared/css/indexList'
import { FOOTER_FONT_SIZE } from '../../../shared/css/layout'
import { hr } from './hr'

/** Shown only when it has both. A link in the text goes before the address. */
export type FooterItem = { text: string; url: string }

/**
 * Text and address are trimmed for the test, so blanks count as nothing. The separator is drawn
 * even when no entry is left. The text is also the key, so the texts of one list have to differ.
 */
export function footer(items: readonly Partial<FooterItem>[], line: Hr, onRef?: Ref<ViewInstance>) {
  const look = { backgroundColor: line.getColor(), height: line.getHeight() }
  return (
    <Css classes={['folivox-copyright-footer']}>
      <View ref={onRef}>
        {hr(look, 'folivox-article-footer-separator')}
        {items.map(
          ({ text, url }) => !!text?.trim() && !!url?.trim() && <Credit key={text} text={text} url={url} />,
        )}
      </View>
    </Css>
  )
}

function Credit({ text, url }: FooterItem) {
  const link = StringUtils.extractLinkAndTextFromFooterTag(text)
  const { matched, text: words = '', url: target = url } = link ?? {}
  // The words come from a function because a plain replacement string would have sequences such as
  // $& read as patterns. Decoding waits until after this step, as matched has to be found in the
  // raw text.
  const shown = matched === undefined ? text : text.replace(matched, () => words)
  return (
    <Css classes={['folivox-text', 'folivox-copyright-text']}>
      <FontText
        role="link"
        onPress={() => VelmoraPlatformUtils.openURL(target)}
        style={{
          fontSize: FOOTER_FONT_SIZE,
          color: colors.md_blue_600,
          padding: LINE_PADDING,
          marginHorizontal: PlatformUtils.isTablet() ? 15 : 5,
        }}
      >
        {StringUtils.decodeHTML(shown)}
      </FontText>
    </Css>
  )
}
