/*
 * Mounts the town filter in a browser page and plays out the races between typing, the device's
 * position and the lookups of towns. The API and the position service are spied on, so a test can
 * hold an answer back and release it when it wants, through resolvers it has kept or through
 * tellPosition and tellError. The spies are shared by the whole module: the usual answers are set
 * before a test and the recorded calls cleared after it. What the field would give to a search is
 * read through the function that open returns.
 */
import { createRef } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import type { HttpResponse } from '../../../../host/http/Http'
import { type PositionRecord, position } from '../../../../host/position/Position'
import { API } from '../../../../lib/core/API'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { LocationPermission } from '../../../../lib/user/LocationPermission'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { KitRoot } from '../../../shared/KitRoot'
import { FilterLocation } from './FilterLocation'

const ROME = { city: 'Rome', state: 'RM', zip: '00118', lat: 41.9, lng: 12.5 }
/**
 * Handed over bare, where ROME comes in a list, so both forms of an answer are covered. The
 * longitude arrives as lng and leaves the filter as longitude.
 */
const MARL = { city: 'Great Marl', state: 'EL', zip: '21', lat: 42, lng: 12.4 }
const answer = (data: unknown) => ({ data }) as HttpResponse

const closest = vi.spyOn(API, 'closestCities')
const cities = vi.spyOn(API, 'cities')
const clear = vi.spyOn(position, 'clear')
let tellPosition: (at: PositionRecord) => void
let tellError: (error: Error) => void

// Unless a test says otherwise, the nearest town is Rome and permission is granted at once. The
// watch only stores its callbacks, so no position comes until a test calls tellPosition; 7 is the
// watch's id, by which a test recognises that it was cleared.
beforeEach(() => {
  DeviceUtils.setScreenDimensions({})
  closest.mockResolvedValue(answer([ROME]))
  vi.spyOn(LocationPermission, 'ask').mockResolvedValue()
  vi.spyOn(position, 'watch').mockImplementation((onChange, onError) => {
    tellPosition = onChange
    tellError = onError
    return 7
  })
})
afterEach(() => vi.clearAllMocks())

/**
 * The returned function reads the ref when it is called, so it gives the value of that moment. A
 * test that also needs untilKnown passes its own ref.
 */
async function open(
  props: Partial<React.ComponentProps<typeof FilterLocation>> = {},
  place = createRef<FilterLocation>(),
) {
  await render(
    <KitRoot>
      <FilterLocation ref={place} hint="Town" borderColor="#1565c0" {...props} />
    </KitRoot>,
  )
  return () => place.current?.getValue()
}

/**
 * The button's label joins hint and input with a colon; while the input is empty it is the hint
 * alone.
 */
const field = (town: string) => page.getByRole('button', { name: `Town: ${town}` })
const toggle = page.getByRole('switch')
const here = { coords: { latitude: 42, longitude: 12.4 } } as PositionRecord

// "Rom" asks first and "Great" second, and the answers come back in reverse. The one for "Rom"
// carries an older question number, so Rome must not replace the suggestion.
test('the slow answer to an earlier word doesn’t replace that to a later one', async () => {
  const value = await open()
  await field('Rome, RM').click()
  const answers: ((answer: HttpResponse) => void)[] = []
  cities.mockImplementation(() => new Promise(resolve => answers.push(resolve)))
  const input = page.getByRole('textbox')
  await input.fill('Ro')
  // Two letters are below the least of three, so no request goes out.
  expect(cities).not.toHaveBeenCalled()
  await input.fill('Rom')
  await input.fill('Great')
  answers[1]?.(answer(MARL))
  answers[0]?.(answer([ROME]))
  await page.getByRole('button', { name: 'Great Marl, EL' }).click()
  expect(value()).toMatchObject({ city: 'Great Marl', zip: '21', longitude: 12.4, useLocation: false })
  await expect.element(field('Great Marl, EL')).toBeVisible()
})

// The lookup made on mounting is held back and released only after the position has given Great
// Marl. Its question number is older by then, so Rome is dropped.
test('the paper’s town, when it comes late, doesn’t undo the place where the reader is', async () => {
  const late: ((answer: HttpResponse) => void)[] = []
  closest.mockImplementationOnce(() => new Promise(resolve => late.push(resolve)))
  const value = await open()
  closest.mockResolvedValue(answer(MARL))
  await toggle.click()
  await expect.poll(() => tellPosition).toBeDefined()
  tellPosition(here)
  await expect.element(field('Great Marl, EL')).toBeVisible()
  late[0]?.(answer([ROME]))
  await expect.poll(() => value()).toMatchObject({ city: 'Great Marl', useLocation: true })
  // One answer is enough.
  expect(clear).toHaveBeenCalledWith(7)
})

// Closing with the switch on must not raise the question number, or the pending answer would count
// as outdated and Rome would stay.
test('who closes the field while the town where he is is looked up gets that town', async () => {
  const value = await open()
  await expect.element(field('Rome, RM')).toBeVisible()
  const late: ((answer: HttpResponse) => void)[] = []
  closest.mockImplementationOnce(() => new Promise(resolve => late.push(resolve)))
  await toggle.click()
  await expect.poll(() => tellPosition).toBeDefined()
  tellPosition(here)
  // The request has to be under way before the field is closed, otherwise the test would miss the
  // case it is about.
  await expect.poll(() => late.length).toBe(1)
  await field('Rome, RM').click()
  await userEvent.keyboard('{Escape}')
  late[0]?.(answer(MARL))
  await expect.poll(value).toMatchObject({ city: 'Great Marl', useLocation: true })
})

test('a search where the reader is waits for his place, but not once that can’t be had', async () => {
  const place = createRef<FilterLocation>()
  await open({}, place)
  await expect.element(field('Rome, RM')).toBeVisible()
  closest.mockResolvedValue(answer(MARL))
  // The calls are cleared after each test, so this counts from zero. It is polled because the
  // watch starts only after the awaited permission.
  const watches = () => vi.mocked(position.watch).mock.calls.length
  await toggle.click()
  await expect.poll(watches).toBe(1)
  const search = place.current?.untilKnown().then(() => place.current?.getValue())
  tellPosition(here)
  expect(await search).toMatchObject({ city: 'Great Marl', useLocation: true })

  // Off and on again begins a new lookup with a second watch. The error ends that lookup, so
  // untilKnown resolves without waiting out its ten seconds.
  await toggle.click()
  await toggle.click()
  await expect.poll(watches).toBe(2)
  tellError(new Error('No permission'))
  await place.current?.untilKnown()
})

test('where no town is known the reader is told, and gets the usual one again', async () => {
  const onDisableSwitch = vi.fn()
  const told = vi.fn()
  const listener = EventRegister.on('SHOW_TOAST', told)
  const value = await open({ onDisableSwitch })
  await expect.element(field('Rome, RM')).toBeVisible()
  // Set only once Rome is shown, so that the lookup on mounting doesn't use it up. The position's
  // lookup takes the empty answer, and the one after it gets Rome again.
  closest.mockResolvedValueOnce(answer([]))
  await toggle.click()
  await expect.poll(() => tellPosition).toBeDefined()
  tellPosition(here)
  await expect.poll(() => onDisableSwitch.mock.calls.length).toBe(1)
  expect(told).toHaveBeenCalledWith({ text: 'Not found zip code for your location' })
  await expect.poll(() => value()).toMatchObject({ city: 'Rome', useLocation: false })
  EventRegister.rm(listener)
})

test.each([
  ['', undefined],
  ['Berlin', true],
])('where no town is known, "%s" of the typed words stays', async (input, takesWords) => {
  // With no town to name, closing keeps "Berlin" only if takesWords is set; otherwise the input is
  // emptied.
  closest.mockResolvedValue(answer([]))
  cities.mockResolvedValue(answer([]))
  const value = await open({ takesWords })
  await page.getByRole('button', { name: 'Town' }).click()
  await page.getByRole('textbox').fill('Berlin')
  await userEvent.keyboard('{Escape}')
  await expect.poll(value).toMatchObject({ input, city: undefined })
})

// Typing changes the input but not the selected town, so closing puts "Rome, RM" back in place of
// "Gr".
test('Escape closes the search for a town without a choice', async () => {
  const value = await open()
  await field('Rome, RM').click()
  await page.getByRole('textbox').fill('Gr')
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument()
  // What stands in the field is what is searched for.
  expect(value()).toMatchObject({ city: 'Rome', input: 'Rome, RM' })
})
