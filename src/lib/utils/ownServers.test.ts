/*
 * Sets up a paper with a single named server for each row and checks whether an address counts as
 * its own.
 */
import { afterEach, expect, test } from 'vitest'
import { getPaperSetupManager } from '../core/Services'
import { isOwnServer } from './ownServers'

afterEach(() => getPaperSetupManager().pSetups.clear())

// The third row needs three labels: stranger.co.uk and paper.co.uk differ, while two labels would
// make both co.uk.
test.each([
  ['https://www.taz.example/news', 'https://app.taz.example', true],
  ['https://paper.co.uk', 'https://app.paper.co.uk', true],
  ['https://stranger.co.uk', 'https://app.paper.co.uk', false],
  ['https://paper.example.stranger.example', 'https://paper.example', false],
  ['http://192.0.2.7', 'http://192.0.2.8', false],
  ['', '', false],
])('%s is a server of the paper at %s: %s', (address, machine, expected) => {
  getPaperSetupManager().pSetups.set('own', { pSetup: 'own', machine } as never)
  getPaperSetupManager().setActivePSetup('own')
  expect(isOwnServer(address)).toBe(expected)
})
