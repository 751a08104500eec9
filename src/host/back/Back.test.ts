/*
 * Drives the module against the browser's real history, with real clicks and keys, and follows it
 * through two things: the names that handlers put in `asked`, and the step number in the page's
 * history state. The module's steps are made and taken back later, in frames, timers and moves of
 * the history, so the tests wait or poll before they look. All tests share one module and one
 * history, which is why each of them has to give back its handlers, views and frames through
 * `ends`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { keys } from '../keys/Keys.ts'
import { back } from './Back.ts'

const ends: (() => void)[] = []
const asked: string[] = []

afterEach(async () => {
  for (const end of ends.splice(0)) end()
  asked.length = 0
  // With no handler and no view left, settle goes back to step 0. The next test must not begin in
  // the middle of that move.
  await quiet()
})

/** Browsers only honour steps that come with a person's doing. They are made once its answer is drawn. */
async function tap() {
  await userEvent.click(document.documentElement, { position: { x: 5, y: 5 } })
  await quiet()
}
/** More than browsers keep. */
const MOST_STEPS = 60
/**
 * Long enough for the two frames and the timer that settleOnceSeen lets pass before it makes
 * steps.
 */
const quiet = () => pause(150)
const step = () => history.state?.backStep ?? 0

/** Somebody takes each press here. */
async function pressBack() {
  history.back()
  await expect.poll(() => asked).not.toEqual([])
  // A refused press is followed by a move to step 0, which comes after the handlers were asked.
  await quiet()
  return asked.splice(0)
}

function handle(name: string, consumes: () => boolean) {
  const end = back.onBack(() => {
    asked.push(name)
    return consumes()
  })
  // A test may have called this end already. The second call does nothing, thanks to once():
  // otherwise indexOf would give -1 and splice would remove the last handler, which belongs to
  // somebody else.
  ends.push(end)
  return end
}

test('views close from the newest to the oldest, one a press', async () => {
  handle('screen', () => true)
  for (const name of ['first', 'second']) {
    await tap()
    const leave = back.enter()
    const end = handle(name, () => {
      // Both may be called while the handlers are being asked, since ask() goes through a copy of
      // the list.
      leave()
      end()
      return true
    })
  }
  expect([await pressBack(), await pressBack(), await pressBack()]).toEqual([
    ['second'],
    ['first'],
    ['screen'],
  ])
})

test('a press that nobody wants goes to all, newest first, and only the next one leaves the app', async () => {
  handle('old', () => false)
  handle('new', () => false)
  await tap()
  await expect.poll(step).toBeGreaterThan(1)
  // Without open views these are the five spare steps. The refused press goes from there to 0, and
  // it takes a new tap to make them again, as settle adds none until the page is touched.
  const before = step()
  expect(await pressBack()).toEqual(['new', 'old'])
  await expect.poll(step).toBe(0)
  // back to work: the app catches the key again
  await tap()
  await expect.poll(step).toBe(before)
})

test('several presses in a row stay in the app although nothing closes', async () => {
  handle('page', () => true)
  await tap()
  // Five presses use up just the five spare steps, from 5 down to 0: a press counts as no touch,
  // so none are added in between.
  for (let press = 0; press < 5; press++) expect(await pressBack()).toEqual(['page'])
})

test('a view that closes by itself takes its step along, also past those of a web document', async () => {
  handle('screen', () => true)
  await tap()
  const before = step()
  const leave = back.enter()
  await expect.poll(step).toBe(before + 1)
  const frame = document.body.appendChild(document.createElement('iframe'))
  frame.srcdoc = 'one'
  await quiet()
  // This step lies on top of the app's in the history they share, while the page's own state still
  // says before + 1.
  frame.contentWindow?.history.pushState({}, '')
  frame.remove()
  leave()
  await expect.poll(step).toBe(before)
  await quiet()
  // The way back was the app's own move. popstate is ignored during such a move, so no handler may
  // have taken it for a press.
  expect(asked).toEqual([])
})

test.each(['with', 'without'])(
  'an advertisement that turns its pictures until the browser drops the app’s steps leaves Back to the reader, %s a list of steps',
  async list => {
    const entries = vi.spyOn(window, 'navigation', 'get')
    // Without the list the module moves by number and can't compare its step with the index of the
    // current entry.
    if (list === 'without') entries.mockReturnValue(undefined as never)
    ends.push(() => entries.mockRestore())
    handle('screen', () => true)
    await tap()
    const leave = back.enter()
    const frame = document.body.appendChild(document.createElement('iframe'))
    ends.push(() => frame.remove())
    // Away from where the test taps.
    frame.style.cssText = 'position: fixed; bottom: 0'
    frame.srcdoc = 'one'
    await quiet()
    for (let picture = 0; picture < MOST_STEPS; picture++) frame.contentWindow?.history.pushState({}, '')
    await quiet()
    leave()
    // Outlasts the 1000 milliseconds that moveByNumber waits for a popstate that may not come.
    // Until then isMoving keeps settle from making any steps.
    await pause(1200)
    handle('view', () => true)
    await tap()
    ends.push(back.enter())
    await quiet()
    expect(await pressBack()).toEqual(['view'])
  },
)

test('where the browser tells of the key itself, no step of a web document takes the press', async () => {
  handle('screen', () => true)
  await tap()
  // A system's key is no key to the page.
  const hide = (event: Event) => event.stopImmediatePropagation()
  window.addEventListener('keydown', hide, true)
  ends.push(() => window.removeEventListener('keydown', hide, true))
  // Each press uses up its CloseWatcher, and press() sets up another once a handler has consumed.
  // More than one round is needed to see that.
  for (let press = 0; press < 3; press++) {
    await userEvent.keyboard('{Escape}')
    expect(asked.splice(0)).toEqual(['screen'])
  }
})

test('a view that opens as another closes takes over its step', async () => {
  await tap()
  const leave = back.enter()
  await quiet()
  const before = navigation.currentEntry?.key
  // The count of open views goes from 1 to 0 and back to 1 before settle runs, so 1 + 5 = 6 steps
  // are wanted throughout. The same key shows that the entry stayed, rather than being left and
  // made again.
  leave()
  ends.push(back.enter())
  await quiet()
  expect(navigation.currentEntry?.key).toBe(before)
})

test('a view that opens while the steps of the last one are taken back stays open', async () => {
  const close = handle('old', () => true)
  await tap()
  close()
  // Timers with the same delay run in order: settle has begun its move to step 0 when the new
  // handler comes. The settle of that handler returns at once, and moveTo settles again when it is
  // done.
  await new Promise(resolve => setTimeout(resolve))
  handle('new', () => true)
  await quiet()
  expect(asked).toEqual([])
})

test('a view that closes as another page opens does not hold that up', async () => {
  const frame = document.createElement('iframe')
  // The frame loads a module of its own, with its own handlers and steps, so it can leave its page
  // while the test's page stays.
  const module = new URL('./Back.ts', import.meta.url).href
  frame.srcdoc = `<script type="module">
    import { back } from '${module}'
    let close
    addEventListener('click', () => {
      if (close) location.replace('/closed.html')
      if (close) close()
      else close = back.openOverlay(() => {})
    })
    document.title = 'ready'
  </script>`
  document.body.append(frame)
  ends.push(() => frame.remove())
  await vi.waitFor(() => expect(frame.contentDocument?.title).toBe('ready'))
  await userEvent.click(frame)
  await userEvent.click(frame)
  await vi.waitFor(() => expect(frame.contentWindow?.location.pathname).toBe('/closed.html'))
})

test('Escape goes back, unless a shortcut has used it', async () => {
  handle('screen', () => true)
  await userEvent.keyboard('{Escape}')
  expect(asked.splice(0)).toEqual(['screen'])
  keys.forward('down', 'Escape')
  keys.forward('up', 'Escape')
  expect(asked.splice(0)).toEqual(['screen'])
  // A handler that returns true uses the key up, so back must not be asked at all.
  ends.push(keys.on('down', () => true))
  await userEvent.keyboard('{Escape}')
  expect(asked).toEqual([])
})
