/*
 * Runs each address through the exchange and back, first without settings and then with one site
 * set to a local server. The settings are shared module state, so they are reset after each case.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from './LaunchSettings.ts'
import { nameOf, placeOf } from './sites.ts'

afterEach(() => setLaunchSettings())

// The `.org` address begins with the site's name too, but its rest, `.org/`, starts with none of
// `/`, `?` and `#`, so it stays as it is.
test.each([
  ['https://www.paper.example', 'http://localhost:81'],
  ['https://www.paper.example/a?b#c', 'http://localhost:81/a?b#c'],
  ['https://www.paper.example?b', 'http://localhost:81?b'],
  ['https://www.paper.example.org/', 'https://www.paper.example.org/'],
  ['local://close', 'local://close'],
])('the app says %s where the browser reads %s', (name, place) => {
  expect(placeOf(name)).toBe(name)
  setLaunchSettings({ sites: { 'https://www.paper.example': 'http://localhost:81' } })
  expect(placeOf(name)).toBe(place)
  expect(nameOf(place)).toBe(name)
})
