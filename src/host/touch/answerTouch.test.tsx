/*
 * Checks in what order a touched button dims and works, and what becomes of a second touch that
 * waited with the first or follows at once. The first test makes its click events itself; the
 * others lay fingers on the page, so that the browser decides what is hit.
 */
import { type ReactNode, useState } from 'react'
import { Text } from 'react-native'
import { expect, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause.ts'
import { drag, liftFingers } from '../../../tools/touch.ts'
import { PressArea } from '../../views/shared/buttons/PressArea'
import { TapView } from '../../views/shared/buttons/TapView'
import { VelmoraButton } from '../../views/shared/buttons/VelmoraButton'

type SectionArrowProps = { onPress: () => void; testID: string; children: ReactNode }

/**
 * Gives `TapView` its handler under the name it takes, so that it fits into the table with the
 * others.
 */
const SectionArrow = ({ onPress, ...props }: SectionArrowProps) => <TapView {...props} onKeyPress={onPress} />

test.each([
  ['a button', VelmoraButton],
  ['a button that knows double taps', SectionArrow],
  ['an area', PressArea],
])('a finger on %s sees it dim before the work begins, a script’s click acts at once', async (_, Touched) => {
  const seen: string[] = []
  const onPress = vi.fn(() => seen.push('work'))
  const screen = await render(
    <Touched testID="touched" onPress={onPress}>
      <Text>Open</Text>
    </Touched>,
  )
  const touched = screen.getByTestId('touched').element() as HTMLElement
  // Asked for before the click, so it runs ahead of the frame callback that `answerTouch` asks
  // for. The work comes in a timeout after that one, so the look is noted first.
  requestAnimationFrame(() => seen.push(Number(getComputedStyle(touched).opacity) < 1 ? 'dim' : 'nothing'))
  touched.dispatchEvent(new PointerEvent('click', { bubbles: true, pointerType: 'touch' }))
  await vi.waitFor(() => expect(seen).toEqual(['dim', 'work']))

  // This click is not of the type `touch`, so the work is done before the call returns. The
  // listeners left by the first touch see it, too, but that work runs only once, and a click on
  // the same button is let through.
  touched.click()
  expect(onPress).toHaveBeenCalledTimes(2)
})

function Question({ onAnswer }: { onAnswer: () => void }) {
  const [isAsked, setAsked] = useState(true)
  const answer = () => {
    onAnswer()
    setAsked(false)
  }
  return isAsked && <VelmoraButton onPress={answer} style={{ width: 300, height: 300 }} />
}

test('of two touches that have waited together the second finds what the first has led to', async () => {
  const onAnswer = vi.fn()
  await render(<Question onAnswer={onAnswer} />)
  const place = { x: 100, y: 100 }
  const layDown = () => drag([{ from: place, to: place }], { steps: 0, lift: false })
  await layDown()
  // Not awaited one by one: the end of the first touch and the whole second one are to be on their
  // way together.
  const touches = [liftFingers(), layDown(), liftFingers()]
  // Lets them be sent before the loop below holds the page for a second, in which both touches
  // pile up.
  await new Promise(resolve => setTimeout(resolve))
  // As at a start.
  for (const begun = performance.now(); performance.now() - begun < 1000; );
  await Promise.all(touches)
  await expect.poll(() => onAnswer.mock.calls.length).toBeGreaterThan(0)
  await pause(300)
  // The second click first sets off the work of the first, while still on its way down. The
  // question is answered by then, and the click must not answer it again.
  expect(onAnswer).toHaveBeenCalledOnce()
})

type NextProps = { leaves: boolean; name: string; onPress: () => void }

/** A button that leads to another one at the same place. */
function Next({ leaves, name, onPress }: NextProps) {
  const [isOpen, setOpen] = useState(false)
  const place = { position: 'absolute', top: 0, left: 0, width: 300, height: 300 } as const
  return (
    <>
      {!(isOpen && leaves) && (
        <VelmoraButton accessibilityLabel="Town" onPress={() => setOpen(true)} style={place} />
      )}
      {isOpen && <VelmoraButton accessibilityLabel={name} onPress={onPress} style={place} testID="next" />}
    </>
  )
}

// In the first row the old button is still there but doesn't contain the target, in the second it
// is gone and the words differ: both touches are swallowed. In the third it is gone, too, but the
// words are the same, so the touch counts.
test.each([
  ['what the first has laid over its place', 0, { leaves: false, name: 'A story' }],
  ['what the first has put in its place', 0, { leaves: true, name: 'A story' }],
  ['the same button drawn anew', 1, { leaves: true, name: 'Town' }],
])('a second touch at once on %s counts %i times', async (_, times, props) => {
  const onPress = vi.fn()
  // On a busy machine they come late.
  const time = vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(1000)
  // An answered touch leaves a listener on the window that judges the next click, whichever test
  // that belongs to. The click on the body uses it up.
  onTestFinished(() => {
    time.mockRestore()
    // Or the next test's first touch would be a second one.
    document.body.click()
  })
  const screen = await render(<Next {...props} onPress={onPress} />)
  const place = { x: 100, y: 100 }
  const touch = () => drag([{ from: place, to: place }], { steps: 0 })
  await touch()
  await expect.element(screen.getByTestId('next')).toBeInTheDocument()
  await touch()
  await pause(400)
  expect(onPress).toHaveBeenCalledTimes(times)
  // Now 1000 ms lie between this touch and the earlier ones, more than the 300 within which a
  // touch can be a repetition.
  time.mockReturnValue(2000)
  await touch()
  await expect.poll(() => onPress.mock.calls.length).toBe(times + 1)
})
