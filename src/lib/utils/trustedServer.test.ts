import { afterEach, expect, test } from 'vitest'
import { app } from '../core/AppValues'
import { getPublicationsManager } from '../core/Services'
import { isTrustedServer } from './trustedServer'

const DOMAIN = 'papers.example'

afterEach(() => {
  app.server = ''
})

test.each([
  [`https://demo-ca-live.${DOMAIN}`, true],
  [`demo-ca-live.${DOMAIN}/path`, true],
  ['http://127.0.0.1:9000', true],
  ['https://stored.com/other', true],
  ['https://stranger.com', false],
  [`https://stranger${DOMAIN}`, false],
  [`https://stranger.com\\.${DOMAIN}`, false],
  [`https://demo.${DOMAIN}@stranger.com`, false],
  [`https://stranger.com/?.${DOMAIN}`, false],
  [`javascript://demo.${DOMAIN}/`, false],
  ['', false],
])('%s may get logins: %s', async (address, expected) => {
  app.server = 'http://127.0.0.1:8080'
  await getPublicationsManager().addPublication({ pSetup: 'stored', machine: 'https://stored.com' })
  expect(isTrustedServer(address)).toBe(expected)
})
