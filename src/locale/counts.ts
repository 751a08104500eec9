/** What a number is followed by can depend on it, in more ways than the package with the words of dates knows. */

/** Without "%d" the word says the number itself. */
type Counted = Partial<Record<Intl.LDMLPluralRule, string>> & { other: string }

/** That package takes functions in place of texts, too, though its types don't say so. */
export function withCounts(dates: ILocale, units: Record<string, Counted>): ILocale {
  const rules = new Intl.PluralRules(dates.name)
  const write = (forms: Counted) => (count: number) =>
    (forms[rules.select(count)] ?? forms.other).replace('%d', String(count))
  const words = Object.fromEntries(Object.entries(units).map(([unit, forms]) => [unit, write(forms)]))
  return { ...dates, relativeTime: { ...dates.relativeTime, ...words } }
}
