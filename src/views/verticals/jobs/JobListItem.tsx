/*
 * Draws one job as a row: the heading with its share and favourite buttons, then make and date,
 * the description and the salary. One address from getJobPage decides whether the row can be
 * pressed and is also what the share button hands on. The comparison given to memo looks at the
 * item alone, so a new onItemPress for the same item is not a reason to redraw. Callers must
 * therefore pass handlers that stay right when they are old, and a changed job must come as a new
 * object.
 */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { Type } from '../../../lib/style/fonts'
import { colors } from '../../../lib/utils/colors'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { JobItem } from '../../../lib/verticals/jobs/jobRecords'
import { getJobColor, getJobPage } from '../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../lib/verticals/VerticalsConfig'
import { PressArea, PressTitle } from '../../shared/buttons/PressArea'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { FavoriteIcons } from '../shared/FavoriteIcons'

type JobListItemProps = { item: JobItem; onItemPress: (job: JobItem) => void }

/** One job in a list. */
export const JobListItem = memo(
  ({ item, onItemPress }: JobListItemProps) => {
    Css.use()
    // The date is read as month, day, year: 03/09/2024 is the 9th of March. Without a date its
    // text is left out. A missing price, and a price of 0 too, shows the text for an unknown
    // salary.
    const { heading, make, dateentered, description, price } = item
    const color = { color: Css.getDefaultForegroundColor() }
    // Without a page the row gets no onPress, and so does not present itself as a button that
    // leads nowhere; jobs.test.tsx checks both cases.
    const page = getJobPage(item)
    return (
      <PressArea
        onPress={page ? () => onItemPress(item) : undefined}
        style={[styles.row, { backgroundColor: Css.getDefaultBackgroundColor() }]}
      >
        <View style={styles.line}>
          <PressTitle style={styles.full}>
            <FontText type={Type.bold} style={[styles.heading, color]}>
              {heading}
            </FontText>
          </PressTitle>
          <FavoriteIcons
            border
            item={item}
            idKey="id"
            manager={getVerticalsConfig().getJob()}
            color={getJobColor()}
            availableSpace={PlatformUtils.isTablet() ? 2 : 1}
            link={{ text: heading, url: page }}
            style={styles.icons}
          />
        </View>
        <View style={styles.line}>
          <FontText type={Type.medium} style={[styles.full, color]}>
            {make}
          </FontText>
          {dateentered && <FontText style={color}>{DateUtils.fromNow(dateentered, 'MM/DD/YYYY')}</FontText>}
        </View>
        <FontText style={[styles.description, color]}>{description}</FontText>
        <FontText style={color}>
          {price ? strings('salary', { salary: price }) : strings('unknown_salary')}
        </FontText>
      </PressArea>
    )
  },
  (before, now) => before.item === now.item,
)

/**
 * The full style takes the width that is left in a line, so a long heading or make wraps and the
 * icons or the date beside it keep their room.
 */
const styles = StyleSheet.create({
  row: { padding: 10, gap: 5, borderBottomWidth: 0.5, borderColor: colors.grey400 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  full: { flex: 1 },
  heading: { fontSize: 18 },
  description: { textAlign: 'justify' },
  icons: { position: 'relative', bottom: 0 },
})
