/** A text in which web and mail addresses and phone numbers can be pressed. */
import type { ReactNode } from 'react'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import { splitAtLinks } from '../../../../lib/verticals/events/textLinks'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'

export function TextWithLinks({ children }: { children: string }) {
  return (
    <FontText selectable style={{ fontSize: 14, color: Css.getDefaultForegroundColor() }}>
      {splitAtLinks(children).map(({ text, url }, place) =>
        url ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text stay where they are
          <Link key={place} url={url}>
            {text}
          </Link>
        ) : (
          text
        ),
      )}
    </FontText>
  )
}

export function Link({ url, children }: { url: string; children: ReactNode }) {
  const color = Css.isDarkTheme() ? colors.md_light_blue_300 : colors.md_blue_600
  // A text with an address is reached by keys, though the types don't know it.
  const address = { href: url } as object
  return (
    <FontText
      {...address}
      onPress={event => {
        event.preventDefault()
        void VelmoraPlatformUtils.openURL(url)
      }}
      style={{ fontSize: 14, color }}
    >
      {children}
    </FontText>
  )
}
