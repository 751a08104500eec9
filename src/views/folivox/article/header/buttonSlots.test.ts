/*
 * Turns action names into bare buttons and writes the slots back as one string, with "+" inside a
 * shared place and a space between places.
 */
import { expect, test } from 'vitest'
import { getButtonsInSlot, getButtonsInSlotFromEnd } from './buttonSlots'

const slots = (find: typeof getButtonsInSlot, actions: string) =>
  find(actions.split(' ').map(action => ({ getAction: () => action })))
    .map(slot => slot.map(button => button.getAction()).join('+'))
    .join(' ')

test.each([
  ['share toggleFont toggleGraphZoom translate', 'share toggleFont+toggleGraphZoom translate'],
  [
    'fontDecrease fontIncrease graphDecrease graphIncrease',
    'fontDecrease+graphDecrease fontIncrease+graphIncrease',
  ],
  ['openIndex print', 'print'],
])('buttons that are never seen together share a place: %s', (actions, expected) => {
  expect(slots(getButtonsInSlot, actions)).toBe(expected)
})

test('at the other end they find each other from the edge', () => {
  // Read from the edge, graphIncrease comes first and takes fontIncrease; fontDecrease then finds
  // no graph button standing alone.
  expect(slots(getButtonsInSlotFromEnd, 'fontDecrease fontIncrease graphIncrease')).toBe(
    'fontDecrease graphIncrease+fontIncrease',
  )
})
