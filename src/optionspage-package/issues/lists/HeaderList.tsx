/** The title over a list. */
import type { ReactElement, ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../../../views/shared/css/Css'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { HEADER_HEIGHT } from '../../style/commonStyles'
import { VmText } from '../../style/VmText'

/**
 * `Icon` is an element and not a component, although its name is written like one: it is handed on
 * as the `DefaultComponent` of `VmImageIcon`.
 */
type HeaderListProps = {
  title?: string
  Icon?: ReactNode
  /** In place of the title. */
  TextComponent?: ReactElement<{ style?: unknown }>
  RightComponent?: ReactNode
}

export function HeaderList({ title, Icon, TextComponent, RightComponent }: HeaderListProps) {
  // An icon or a right component alone doesn't make a header, and an empty title counts as none.
  // Lists can therefore draw this without asking whether they have a title.
  if (!title && !TextComponent) return null
  return (
    <Css classes={['opt-header-container']}>
      <View style={styles.header}>
        <Css classes={['opt-header-left']}>
          <View style={styles.left}>
            <Css classes={['opt-header-icon']}>
              <VmImageIcon DefaultComponent={Icon} />
            </Css>
            <Css classes={['opt-header-text']}>
              {TextComponent ?? <VmText style={styles.title}>{title}</VmText>}
            </Css>
          </View>
        </Css>
        <Css classes={['opt-header-right']}>
          <View>{RightComponent}</View>
        </Css>
      </View>
    </Css>
  )
}

/**
 * The left part takes all width that the right one leaves, which pushes `RightComponent` to the
 * far end. The height is fixed, so a long title doesn't make the header higher.
 */
const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    height: HEADER_HEIGHT,
    backgroundColor: colors.white,
  },
  left: { flex: 1, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 15 },
  title: { color: colors.black, fontSize: 20, fontWeight: 'bold' },
})
