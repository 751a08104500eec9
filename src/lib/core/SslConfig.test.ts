/*
 * Runs the certificate bundle through its life: the packaged copy, a newer one from the server, a
 * failed download, and a system without a bundle. The folder outlives each `SslConfig`, so it is
 * deleted after every test; otherwise the next `init` would find it and not copy the packaged one.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { setupWith } from '../config/settings/paperSettings'
import { VelmoraFileUtils } from '../store/VelmoraFileUtils'
import { FileUtils } from '../utils/FileUtils'
import { API } from './API'
import { SslConfig } from './SslConfig'

const PACKAGED_TIME = Number(await (await fetch('/packaged/certs/filetime.txt')).text())
const bundle = SslConfig.getDirectory()
const paper = (sslCertificateFileTime: number) =>
  setupWith({ machine: inject('paper'), sslCertificateFileTime })

afterEach(async () => {
  vi.restoreAllMocks()
  setLaunchSettings()
  await VelmoraFileUtils.unlink(bundle).catch(() => {})
})

// Both times stop `init` before the download: -1 announces nothing, and the packaged time is not
// newer than the copy just put in place.
test.each([-1, PACKAGED_TIME])('the packaged bundle serves a paper with the time %s', async time => {
  const fetch = vi.spyOn(FileUtils, 'fetch')
  const sslConfig = new SslConfig()
  await sslConfig.init(paper(time))
  expect(await sslConfig.readTimestamp()).toBe(PACKAGED_TIME)
  expect(fetch).not.toHaveBeenCalled()
})

test('a newer bundle takes the place of the old one', async () => {
  const sslConfig = new SslConfig()
  // A folder that exists keeps the packaged bundle from being copied, and 100 is older than the
  // announced 101, so the server is asked. Had the download failed, 100 would still be read below.
  await VelmoraFileUtils.write(`${bundle}/${SslConfig.FILETIME}`, '100')
  await VelmoraFileUtils.write(`${bundle}/old.pem`, '')
  await sslConfig.init(paper(101))
  expect(await sslConfig.readTimestamp()).toBe(PACKAGED_TIME)
  expect(await VelmoraFileUtils.getFiles(bundle)).toContain(SslConfig.LIST)
  expect(await VelmoraFileUtils.exists(`${bundle}/old.pem`)).toBe(false)
  expect(await VelmoraFileUtils.getFiles(VelmoraFileUtils.temporaryDirectory)).toEqual([])
})

test('an answer that is no archive leaves the old bundle', async () => {
  vi.spyOn(API, 'sslCertificatesURI').mockReturnValue(`${inject('paper')}/test/bytes?length=9`)
  const sslConfig = new SslConfig()
  // One more than the packaged time forces the download. `init` swallows its failure.
  await sslConfig.init(paper(PACKAGED_TIME + 1))
  expect(await sslConfig.readTimestamp()).toBe(PACKAGED_TIME)
  expect(await VelmoraFileUtils.getFiles(VelmoraFileUtils.temporaryDirectory)).toEqual([])
})

test('iOS has no bundle', async () => {
  // This must come before the constructor, which reads the system once into `enabled`.
  setLaunchSettings({ system: 'ios' })
  const sslConfig = new SslConfig()
  await sslConfig.init(paper(PACKAGED_TIME + 1))
  expect(await VelmoraFileUtils.exists(SslConfig.getDirectory())).toBe(false)
  expect(await sslConfig.readTimestamp()).toBe(-1)
})
