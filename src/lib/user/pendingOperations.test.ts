import { expect, test } from 'vitest'
import { pause } from '../../../tools/pause'
import {
  createPendingOperationPromise,
  decrementPendingOperations,
  incrementPendingOperations,
} from './pendingOperations'

const soon = () => pause(50)

test('who waits goes on when the last operation has ended', async () => {
  decrementPendingOperations()
  await createPendingOperationPromise()
  incrementPendingOperations()
  incrementPendingOperations()

  const done: string[] = []
  createPendingOperationPromise(0).then(() => done.push('patient'))
  createPendingOperationPromise().then(() => done.push('usual'))
  await createPendingOperationPromise(10)
  decrementPendingOperations()
  await soon()
  expect(done).toEqual([])
  decrementPendingOperations()
  await soon()
  expect(done).toEqual(['patient', 'usual'])
})
