/** The page of a search: filters over a picture, and what to do with them. */
import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { Error as ErrorLines } from '../../../shared/progress/Error'
import { VelmoraScrollView } from '../../../shared/scroll/VelmoraScrollView'
import { FilterAccordion } from './FilterAccordion'
import { FilterSearch } from './FilterSearch'

type FilterParentProps = {
  color: string
  /**
   * Empty for no picture; the theme's alternate background is then what shows.
   */
  backgroundUrl: string
  /** Returns what is wrong with the filters. */
  onSearch: () => Promise<readonly string[]>
  /**
   * The labels serve as React keys, so they must differ from one another.
   */
  buttons?: readonly { label: string; onPress: () => void }[]
  advanceFilters?: ReactNode
  children: ReactNode
}

const WIDEST = 700

/**
 * The search button awaits onSearch and puts its list in place of the former one, so an empty list
 * takes the error lines away. Until the promise resolves, the earlier errors stay on the page. The
 * further buttons call their own onPress and leave the errors as they are.
 */
export function FilterParent({
  color,
  backgroundUrl,
  onSearch,
  buttons = [],
  advanceFilters,
  children,
}: FilterParentProps) {
  Css.use()
  const [errors, setErrors] = useState<readonly string[]>([])
  return (
    <View style={[styles.full, { backgroundColor: Css.getAlternateDefaultBackgroundColor() }]}>
      {backgroundUrl !== '' && (
        <ImageComponent source={backgroundUrl} resizeMode="cover" style={StyleSheet.absoluteFill} />
      )}
      <VelmoraScrollView contentContainerStyle={styles.filters}>
        {children}
        {advanceFilters && <FilterAccordion color={color}>{advanceFilters}</FilterAccordion>}
        <FilterSearch
          text={strings('btn_search')}
          backgroundColor={colors.white}
          textColor={color}
          borderColor={color}
          onPress={async () => setErrors(await onSearch())}
        />
        {buttons.map(({ label, onPress }) => (
          <FilterSearch key={label} text={label} backgroundColor={color} onPress={onPress} />
        ))}
      </VelmoraScrollView>
      {errors.length > 0 && <ErrorLines errors={errors} style={styles.errors} />}
    </View>
  )
}

/**
 * The picture fills the whole page, while the filters stop at 700 points and stay centred. The
 * errors lie over the lower edge instead of taking part in the scrolling; the padding of 60 lets
 * the last button be scrolled up from there.
 */
const styles = StyleSheet.create({
  full: { flex: 1 },
  filters: { width: '100%', maxWidth: WIDEST, alignSelf: 'center', paddingBottom: 60 },
  errors: { position: 'absolute', start: 0, end: 0, bottom: 0 },
})
