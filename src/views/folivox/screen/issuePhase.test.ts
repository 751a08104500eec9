/*
 * Feeds sequences of events through `nextPhase` and checks the phase they end in. Small builders
 * make the events, and `after` folds them from `NOTHING_OPEN`, so each case starts afresh and
 * shares no state with another. Besides the phases, the tests cover `isOnItsWay` and the login
 * that is being checked.
 */
import { expect, test } from 'vitest'
import { isOnItsWay, NOTHING_OPEN, nextPhase, type PhaseEvent } from './issuePhase'

/**
 * `NOTHING_OPEN` has opening 0, which is why `opened(0)` counts in the cases below without an
 * `asked` before it.
 */
const after = (...events: PhaseEvent[]) => events.reduce(nextPhase, NOTHING_OPEN)
const asked = (opening: number, isElsewhere = false): PhaseEvent => ({ type: 'asked', opening, isElsewhere })
const madeWay = (opening: number): PhaseEvent => ({ type: 'madeWay', opening })
const opened = (opening: number): PhaseEvent => ({ type: 'opened', opening })
const download = (opening: number): PhaseEvent[] => [
  madeWay(opening),
  { type: 'downloadStarted', opening },
  { type: 'downloadEnded', opening },
]
const asking: PhaseEvent = { type: 'asking' }

// Each row holds a title, the events, and the expected `name` and `inView`. In the row with
// another paper, `asked(1, true)` sets 'otherPaper', `asked(2)` keeps the view and raises the
// opening to 2, and `madeWay(2)` leaves 'otherPaper' as it is.
test.each<[string, PhaseEvent[], string, string]>([
  ['the open issue stays until its successor is known', [opened(0), asked(1)], 'opening', 'issue'],
  ['then it makes way', [opened(0), asked(1), madeWay(1)], 'opening', 'launchPicture'],
  ['an issue that has come can be read', [asked(1), ...download(1), opened(1)], 'reading', 'issue'],
  ['a new version takes its place', [opened(0), madeWay(0), opened(0)], 'reading', 'issue'],
  [
    'the wait for another paper is seen until its issue comes',
    [opened(0), asked(1, true), asked(2), madeWay(2)],
    'opening',
    'otherPaper',
  ],
  [
    'an earlier choice that comes late changes nothing',
    [asked(1), asked(2), ...download(1), opened(1)],
    'opening',
    'launchPicture',
  ],
  [
    'the question stays while the issue is tried again',
    [asked(1), ...download(1), asking, ...download(1)],
    'asking',
    'launchPicture',
  ],
  ['and ends when it comes after all', [asked(1), asking, ...download(1), opened(1)], 'reading', 'issue'],
  ['who can have none has nothing', [asked(1), ...download(1), { type: 'ended' }], 'empty', 'launchPicture'],
  [
    'nothing begins for who has left',
    [opened(0), { type: 'left' }, asked(1), opened(1)],
    'left',
    'launchPicture',
  ],
])('%s', (_, events, name, inView) => {
  expect(after(...events)).toMatchObject({ name, inView })
})

test('an issue counts as on its way until it can be read or there is none', () => {
  const steps: PhaseEvent[] = [asked(1), asking, { type: 'storedIssues' }, opened(1), { type: 'ended' }]
  // Replays every beginning of the sequence: the first phase comes from `asked(1)` alone, the
  // fourth from the events up to `opened(1)`, where the answer turns false.
  const phases = steps.map((_, place) => after(...steps.slice(0, place + 1)))
  expect(phases.map(isOnItsWay)).toEqual([true, true, true, false, false])
})

test('the end of one login’s check isn’t that of another’s', () => {
  // Equal in content but two objects: logins are told apart by identity, so the check below needs
  // `toBe`.
  const [first, second] = [{}, {}]
  const checking = after(
    { type: 'loginCheckStarted', login: first },
    { type: 'loginCheckStarted', login: second },
    { type: 'loginCheckEnded', login: first },
  )
  expect(checking.login).toBe(second)
  expect(nextPhase(checking, { type: 'loginCheckEnded', login: second }).login).toBeUndefined()
})
