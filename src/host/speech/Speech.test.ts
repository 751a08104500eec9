import { expect, test } from 'vitest'
import { speech } from './Speech.ts'

test('a reading ends also where there is no voice for it, or when another text takes its place', async () => {
  const readings = ['Good morning', 'Good evening'].map(text => speech.read(text, { language: 'en-GB' }))
  expect(await Promise.all(readings)).toHaveLength(2)
})
