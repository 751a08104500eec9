import { expect, test } from 'vitest'
import { NOTHING_OPEN, nextPhase, type PhaseEvent } from './issuePhase'

const after = (...events: PhaseEvent[]) => events.reduce(nextPhase, NOTHING_OPEN)
const asked: PhaseEvent = { type: 'asked' }
const paperAsked: PhaseEvent = { type: 'paperAsked' }
const madeWay: PhaseEvent = { type: 'madeWay' }
const opened: PhaseEvent = { type: 'opened' }
const handed = (request: number): PhaseEvent => ({ type: 'handedToEngine', request })
const ended = (request: number, isOpen: boolean): PhaseEvent => ({ type: 'ended', request, isOpen })
const download: PhaseEvent[] = [madeWay, { type: 'downloadStarted' }, { type: 'downloadEnded' }]

test.each<[string, PhaseEvent[], string, string]>([
  ['the open issue stays until its successor is known', [opened, asked], 'choosing', 'issue'],
  ['then it makes way', [opened, asked, handed(1), madeWay], 'opening', 'launchPicture'],
  ['an issue that has come can be read', [asked, handed(1), ...download, opened], 'reading', 'issue'],
  ['a new version takes its place', [opened, madeWay, opened], 'reading', 'issue'],
  [
    'the wait for another paper is seen until its issue comes',
    [opened, paperAsked, asked, handed(2), madeWay],
    'opening',
    'otherPaper',
  ],
  [
    'an earlier choice that comes late isn’t the end',
    [asked, handed(1), asked, ...download, opened],
    'choosing',
    'issue',
  ],
  ['nor does its end change anything', [asked, asked, ended(1, true)], 'choosing', 'launchPicture'],
  [
    'who can’t have an issue has his own one again',
    [opened, asked, handed(1), madeWay, ended(1, true)],
    'reading',
    'issue',
  ],
  ['or none', [asked, handed(1), ...download, ended(1, false)], 'empty', 'launchPicture'],
  ['nothing begins for who has left', [opened, { type: 'left' }, asked, opened], 'left', 'launchPicture'],
])('%s', (_, events, name, inView) => {
  expect(after(...events)).toMatchObject({ name, inView })
})

test('each request makes the ones before it void, and so does the end', () => {
  const numbers = [asked, paperAsked, { type: 'left' } as const].map((_, place, all) =>
    after(...all.slice(0, place + 1)),
  )
  expect(numbers.map(({ request }) => request)).toEqual([1, 2, 3])
})

test('the end of one login’s check isn’t that of another’s', () => {
  const [first, second] = [{}, {}]
  const checking = after(
    { type: 'loginCheckStarted', login: first },
    { type: 'loginCheckStarted', login: second },
    { type: 'loginCheckEnded', login: first },
  )
  expect(checking.login).toBe(second)
  expect(nextPhase(checking, { type: 'loginCheckEnded', login: second }).login).toBeUndefined()
})
