/** The paper's logo, between two lines, above the view that it wraps. */
import type { ReactNode } from 'react'
import { View, type ViewProps } from 'react-native'
import type { Header } from '../../../../lib/buttons/models/Header'
import { ApplicationManager } from '../../../../lib/store/ApplicationManager'
import type { Edition } from '../../../../lib/store/model/Edition'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'
import { LINE_HEIGHT } from '../../../shared/css/indexList'
import { nameBanner } from '../../../shared/header/nameBanner'
import { pictureSize } from '../../../shared/image/ImageComponent'
import { EPaperLogo } from './EPaperLogo'
import { hr } from './hr'

export type HeaderParentProps = Omit<ViewProps, 'children'> & {
  edition?: Edition
  /** Nothing is drawn without it. */
  model?: Header
  /** Whether the logo is shown, and whether a line stands above it. */
  header?: boolean
  /**
   * Has an effect only together with header, whereas the line below the logo needs header alone.
   */
  headerTopLine?: boolean
  onLogoPress?: (action: string) => void
  children?: ReactNode
}

export function HeaderParent(props: HeaderParentProps) {
  // The remaining props go to the outer view, and the caller's style comes last in its list, so it
  // can replace the flex and the transparent background set here.
  const { edition, model, header = false, headerTopLine, onLogoPress, children, style, ...others } = props
  // The children go as well, not just the logo and its lines.
  if (!model) return null
  // The model's top line gives its colour and height to both lines, the one above the logo and the
  // one below it.
  const line = model.getHrTop()
  const look = { backgroundColor: line.getColor(), height: line.getHeight() }
  return (
    <View {...others} style={[{ flex: 1, backgroundColor: colors.transparent }, style]}>
      {header && headerTopLine && hr(look, 'folivox-article-header-logo-top-separator')}
      {header && (
        <Css classes={['folivox-header-logo']}>
          <View style={{ flexDirection: 'row', height: LINE_HEIGHT }}>
            <EPaperLogo
              logo={model.getLogo()}
              parentHeight={LINE_HEIGHT}
              onPress={onLogoPress}
              getDefaultLogoUrl={() => logoOf(edition)}
            />
          </View>
        </Css>
      )}
      {header && hr(look, 'folivox-article-header-logo-bottom-separator')}
      {children}
    </View>
  )
}

/** Its name for a paper that has brought none. */
async function logoOf(edition?: Edition): Promise<string> {
  // A rejection here goes on to whoever asked for the logo, since the fallback below covers the
  // measuring alone.
  const logo = await ApplicationManager.getLogoPath(edition?.getEdition() ?? '')
  // The measured size is dropped: measuring serves to find out whether the picture can be had. If
  // it can, its address is the answer, otherwise nameBanner supplies one.
  return pictureSize(logo).then(() => logo, nameBanner)
}
