/** By what the reader can narrow a search down, and in what order he wants what is found. */
import { type ReactNode, type Ref, useEffect, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import {
  getOrderValues,
  getSortByValues,
  ORDER,
  type SearchData,
  SORT,
} from '../../../../lib/news/content/contentSearch'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import { Logger } from '../../../../lib/utils/Logger'
import { RangePickerComponent } from '../../../shared/calendar/RangePickerComponent'
import { getAccentColor } from '../../../shared/css/accentColor'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { VmModal } from '../../../shared/modal/VmModal'
import { DropDown } from './DropDown'
import { getStartAndEndDateFromRange } from './searchDates'

type RssSearchAdvanceModalProps = {
  onSearch: (searchData: SearchData) => void
  /** Goes over the usual ones. */
  defaultSearchData?: SearchData
  /** Their names. */
  categoriesNotSearchable?: readonly string[]
  /**
   * Through it the owner opens the dialog; nothing in here does.
   */
  ref?: Ref<VmModal>
}

/**
 * What the device has to offer. It begins empty and fills step by step, and the fields for bylines
 * and categories appear when theirs have come.
 */
type Choices = {
  bylines: { label: string; value: string }[]
  categories: { label: string; value: unknown }[]
  /**
   * The oldest text comes as milliseconds and the end as a `Date`; `Fields` converts the first for
   * the calendar.
   */
  minDate?: number
  maxDate?: Date
}

/**
 * Keeps two versions of the search: `pending` follows every touch, `confirmed` is what the reader
 * last agreed to. Confirming copies the first over the second and hands it out; cancelling goes
 * the other way.
 */
export function RssSearchAdvanceModal({
  onSearch,
  defaultSearchData,
  categoriesNotSearchable = [],
  ref,
}: RssSearchAdvanceModalProps) {
  // The two dates hold the place until the effect below knows the range of the stored texts,
  // unless `defaultSearchData` brings its own.
  const [pending, setPending] = useState<SearchData>(() => ({
    order: ORDER.DESC,
    sortBy: SORT.BY_DATE,
    startDate: new Date(),
    endDate: new Date(),
    ...defaultSearchData,
  }))
  const [confirmed, setConfirmed] = useState(pending)
  const [choices, setChoices] = useState<Choices>({ bylines: [], categories: [] })
  // Merges into the newest state instead of the rendered one, so that changes in quick succession
  // don't undo each other.
  const change = (changed: SearchData) => setPending(before => ({ ...before, ...changed }))

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, for the categories of that time
  useEffect(() => {
    // One after another, each shown as soon as it is there. When a later step fails, what came
    // before stays in the dialog; the steps after it are not made.
    const load = async () => {
      const bylines = await RssContentHelper.getBylines()
      setChoices(before => ({ ...before, bylines }))
      const categories = await RssContentHelper.getCategoriesForSearch(categoriesNotSearchable)
      setChoices(before => ({ ...before, categories }))
      // The dates go into the search, while `minDate` and `maxDate` merely limit the calendar.
      const { startDate, endDate, ...limits } = getStartAndEndDateFromRange(
        ...(await RssContentHelper.getRangeDates()),
      )
      setChoices(before => ({ ...before, ...limits }))
      // The defaults stand last: a start date given by the caller wins over the proposed one.
      const proposed = { startDate, endDate, ...defaultSearchData }
      change(proposed)
      // The proposal must be confirmed too, or cancelling would bring back the dates from before
      // loading.
      setConfirmed(before => ({ ...before, ...proposed }))
    }
    load().catch(error => Logger.warn('Not all choices of the search are there:', error))
  }, [])

  return (
    <VmModal
      ref={ref}
      hasFooter
      aria-label={strings('btn_advance_filters')}
      backgroundColor={Css.getDefaultBackgroundColor()}
      foregroundColor={getAccentColor()}
      onCancel={() => setPending(confirmed)}
      onConfirm={() => {
        setConfirmed(pending)
        // A copy gives every confirmation an object of its own. The search screen compares by
        // identity, so the same filters confirmed twice still count as a new search.
        onSearch({ ...pending })
      }}
    >
      <ScrollView style={styles.choices}>
        <Fields pending={pending} choices={choices} onChange={change} />
      </ScrollView>
    </VmModal>
  )
}

type FieldsProps = { pending: SearchData; choices: Choices; onChange: (changed: SearchData) => void }

/**
 * Holds no state: each field reports just the part that it changes, and the owner merges it.
 * Sorting and order ignore an empty choice, since a search needs both. For bylines and categories
 * an empty choice becomes undefined, which takes that limit away.
 */
function Fields({
  pending: { startDate, endDate, sortBy, order, byline = [], categories = [] },
  choices,
  onChange,
}: FieldsProps) {
  const borderColor = Css.isDarkTheme() ? Css.getDefaultForegroundColor() : colors.transparent600
  return (
    <>
      <Field label={strings('str_date')}>
        <RangePickerComponent
          start={startDate}
          end={endDate}
          minDate={choices.minDate === undefined ? undefined : new Date(choices.minDate)}
          maxDate={choices.maxDate}
          showText={false}
          color={borderColor}
          pickerProps={{ color: getAccentColor() }}
          containerStyle={styles.range}
          onRangeChange={(startDate, endDate) => onChange({ startDate, endDate })}
        />
      </Field>
      <Field label={strings('str_sort_by')}>
        <Choice
          options={getSortByValues()}
          chosen={[sortBy]}
          onChoose={([value]) => value !== undefined && onChange({ sortBy: value })}
        />
      </Field>
      <Field label={strings('srt_order')}>
        <Choice
          options={getOrderValues()}
          chosen={[order]}
          onChoose={([value]) => value !== undefined && onChange({ order: value })}
        />
      </Field>
      {choices.bylines.length > 0 && (
        <Field label={strings('str_byline')}>
          <Choice
            options={choices.bylines}
            chosen={byline}
            onChoose={values => onChange({ byline: values.length > 0 ? values : undefined })}
          />
        </Field>
      )}
      {choices.categories.length > 0 && (
        <Field label={strings('str_categories')}>
          <Choice
            multiChoice
            options={choices.categories}
            chosen={categories}
            onChoose={values => onChange({ categories: values.length > 0 ? values : undefined })}
          />
        </Field>
      )}
    </>
  )
}

function Field({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View style={styles.field}>
      <FontText type={Type.bold} style={[styles.label, { color: Css.getDefaultForegroundColor() }]}>
        {label}
      </FontText>
      {children}
    </View>
  )
}

/**
 * `onChoose` gets an array even where one value can be chosen; the fields for sorting and order
 * take its first.
 */
type ChoiceProps<Value> = {
  options: readonly { label: string; value: Value }[]
  chosen: readonly (Value | undefined)[]
  multiChoice?: boolean
  onChoose: (values: Value[]) => void
}

/**
 * Translates between values, which the search keeps, and places in the list, which `DropDown`
 * wants as `selected`.
 */
function Choice<Value>({ options, chosen, multiChoice = false, onChoose }: ChoiceProps<Value>) {
  // With options a, b and c, the chosen c and a give the places 0 and 2, in the order of the
  // options. `includes` compares objects by identity, and a value that isn't among the options is
  // passed over.
  const places = options.flatMap(({ value }, place) => (chosen.includes(value) ? [place] : []))
  return (
    <DropDown
      options={options}
      selected={places}
      multiChoice={multiChoice}
      activeColor={getAccentColor()}
      style={styles.box}
      textStyle={{ color: Css.getDefaultForegroundColor() }}
      onChange={selection => onChoose([selection ?? []].flat().map(({ value }) => value))}
    />
  )
}

/**
 * Without growing, the scroll view is no higher than its fields need.
 */
const styles = StyleSheet.create({
  choices: { flexGrow: 0 },
  field: { paddingVertical: 5 },
  label: { fontSize: 18, paddingVertical: 5 },
  range: { width: '100%', height: 50 },
  box: { borderWidth: 0.3, borderRadius: 20 },
})
