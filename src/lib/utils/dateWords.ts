/** Where dayjs writes dates in another way than newspapers of the language do. */
import dayjs from 'dayjs'
import 'dayjs/locale/ar'
import 'dayjs/locale/ro'

type Words = NonNullable<(typeof dayjs.Ls)[string]>

/** What a number is followed by depends on it. Without "%d" the word says the number itself. */
type Counted = Partial<Record<Intl.LDMLPluralRule, string>> & { other: string }

const ARABIC = {
  mm: { two: 'دقيقتين', few: '%d دقائق', other: '%d دقيقة' },
  hh: { two: 'ساعتين', few: '%d ساعات', other: '%d ساعة' },
  dd: { two: 'يومين', few: '%d أيام', other: '%d يومًا' },
  MM: { two: 'شهرين', few: '%d أشهر', other: '%d شهرًا' },
  yy: { two: 'عامين', few: '%d أعوام', other: '%d عامًا' },
}

const ROMANIAN = {
  mm: { few: '%d minute', other: '%d de minute' },
  hh: { few: '%d ore', other: '%d de ore' },
  dd: { few: '%d zile', other: '%d de zile' },
  yy: { few: '%d ani', other: '%d de ani' },
}

const { ar, ro } = dayjs.Ls
if (ar) Object.assign(ar.relativeTime, counting('ar', ARABIC))
if (ro) {
  Object.assign(ro.relativeTime, counting('ro', ROMANIAN))
  // Names of days and months are no proper names there.
  for (const names of ['weekdays', 'weekdaysShort', 'months', 'monthsShort'] satisfies (keyof Words)[])
    ro[names] = ro[names]?.map(name => name.toLowerCase())
}

/** dayjs takes functions in place of texts, too. */
function counting(language: string, words: Record<string, Counted>) {
  const write = (forms: Counted) => (count: number) => {
    const form = new Intl.PluralRules(language).select(count)
    return (forms[form] ?? forms.other).replace('%d', String(count))
  }
  return Object.fromEntries(Object.entries(words).map(([unit, forms]) => [unit, write(forms)]))
}
