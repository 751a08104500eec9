/*
 * Uses the calendar in a browser with mouse and keys, and finds days by the names that screen
 * readers get. The tests cover the limits at both ends, the jump to another year, the names and
 * weeks of two languages, and the range built from two fields. The language is shared by all
 * tests, so it goes back to English after each.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { loadLanguage } from '../../../locale/languages'
import { MonthGrid } from './MonthGrid'
import { RangePickerComponent } from './RangePickerComponent'

const day = (text: string) => DateUtils.toDate(text)
/**
 * Exact, since "1 February 2025" is also part of "21 February 2025", and "January 2025" is part of
 * the name of each day in it.
 */
const cell = (name: string) => page.getByRole('button', { name, exact: true })

afterEach(() => DateUtils.initMomentLocale('en'))

test('keys lead from day to day into the next month, and no further than the last', async () => {
  const onDayPress = vi.fn()
  const onMonthChange = vi.fn()
  const days = { '2025-02-01': { disabled: true } }
  await render(
    <MonthGrid
      {...{ days, onDayPress, onMonthChange }}
      date={day('2025-01-31')}
      minDate={day('2025-01-10')}
      maxDate={day('2025-02-02')}
    />,
  )
  // The click also puts the focus on this day, from where the keys below go on.
  await userEvent.click(cell('31 January 2025'))
  expect(DateUtils.getDateString(onDayPress.mock.lastCall?.[0], 'YYYYMMDD')).toBe('20250131')

  await userEvent.keyboard('{ArrowRight}')
  await expect.element(cell('1 February 2025')).toHaveFocus()
  expect(onMonthChange.mock.calls).toEqual([[2025, 2]])
  // The keys may stop on a disabled day, but Enter does nothing there: the one call counted is
  // still that of the click.
  await userEvent.keyboard('{Enter}')
  expect(onDayPress).toHaveBeenCalledOnce()
  // March lies beyond maxDate, so the cursor stays where it is.
  await userEvent.keyboard('{PageDown}')
  await expect.element(cell('1 February 2025')).toHaveFocus()
  // The way back is there, the way on is not.
  await expect.element(page.getByRole('button', { name: 'January 2025', exact: true })).toBeVisible()
  expect(page.getByRole('button', { name: 'March 2025' }).elements()).toEqual([])
})

test('a year is chosen at once, and its month lies within the days that can be chosen', async () => {
  const limits = { minDate: day('2015-06-20'), maxDate: day('2025-01-31') }
  await render(<MonthGrid {...limits} date={day('2025-01-31')} onDayPress={() => {}} />)
  await userEvent.click(cell('January 2025'))
  await userEvent.click(cell('2015'))
  // January 2015 would be too early, so the first day allowed takes its place and gets the focus.
  await expect.element(cell('20 June 2015')).toHaveFocus()
  // The list of years closes with the choice.
  expect(cell('2016').elements()).toEqual([])
})

// The last column holds the first three weekday names, read without gaps. They show both the
// language and the day on which its week begins, Sunday or Monday.
test.each([
  ['en', 'January 2025', 'SuMoTu'],
  ['de', 'Januar 2025', 'MoDiMi'],
])('in "%s" it has that language’s names, and its week', async (language, title, week) => {
  await loadLanguage(language)
  DateUtils.initMomentLocale(language)
  const { container } = await render(<MonthGrid date={day('2025-01-31')} onDayPress={() => {}} />)
  await expect.element(page.getByText(title)).toBeVisible()
  expect(container.textContent).toContain(week)
})

test('a range that begins after its end takes the end along', async () => {
  const onRangeChange = vi.fn()
  const [start, end] = [day('2025-01-10'), day('2025-01-12')]
  await render(<RangePickerComponent {...{ start, end, onRangeChange }} minDate={day('2025-01-01')} />)
  // The range is told once at the start, before anyone has chosen.
  expect(onRangeChange.mock.lastCall).toEqual(['2025-01-10', '2025-01-12'])
  await userEvent.click(page.getByRole('button', { name: 'From: Jan 10, 2025' }))
  await userEvent.click(cell('20 January 2025'))
  await expect.poll(() => onRangeChange.mock.lastCall).toEqual(['2025-01-20', '2025-01-20'])
})
