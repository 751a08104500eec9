import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { VelmoraFileUtils } from '../store/VelmoraFileUtils'
import { FileUtils } from '../utils/FileUtils'
import { API } from './API'
import { SslConfig } from './SslConfig'

const PACKAGED_TIME = 100
const bundle = SslConfig.getDirectory()
const paper = (sslCertificateFileTime?: number) => ({ machine: inject('paper'), sslCertificateFileTime })

beforeEach(() => {
  vi.spyOn(VelmoraFileUtils, 'assetsCopy').mockImplementation(async (folder, destination) => {
    await VelmoraFileUtils.write(`${destination}/${folder}/filetime.txt`, `${PACKAGED_TIME}`)
    await VelmoraFileUtils.write(`${destination}/${folder}/packaged.pem`, '')
  })
})

afterEach(async () => {
  vi.restoreAllMocks()
  setLaunchSettings()
  await VelmoraFileUtils.unlink(bundle).catch(() => {})
})

test.each([undefined, -1, PACKAGED_TIME])(
  'the packaged bundle serves a paper with the time %s',
  async time => {
    const fetch = vi.spyOn(FileUtils, 'fetch')
    const sslConfig = new SslConfig()
    await sslConfig.init(paper(time))
    expect(await sslConfig.readTimestamp()).toBe(PACKAGED_TIME)
    expect(fetch).not.toHaveBeenCalled()
  },
)

test('a newer bundle takes the place of the old one', async () => {
  const sslConfig = new SslConfig()
  await sslConfig.init(paper(PACKAGED_TIME + 1))
  expect(await sslConfig.readTimestamp()).toBeGreaterThan(PACKAGED_TIME)
  const names = await VelmoraFileUtils.getFiles(bundle)
  expect(names).toContain(SslConfig.LIST)
  expect(names).not.toContain('packaged.pem')
  expect(await VelmoraFileUtils.getFiles(VelmoraFileUtils.temporaryDirectory)).toEqual([])
})

test('an answer that is no archive leaves the old bundle', async () => {
  vi.spyOn(API, 'sslCertificatesURI').mockReturnValue(`${inject('paper')}/test/bytes?length=9`)
  const sslConfig = new SslConfig()
  await sslConfig.init(paper(PACKAGED_TIME + 1))
  expect(await sslConfig.readTimestamp()).toBe(PACKAGED_TIME)
  expect(await VelmoraFileUtils.getFiles(VelmoraFileUtils.temporaryDirectory)).toEqual([])
})

test('iOS has no bundle', async () => {
  setLaunchSettings({ system: 'ios' })
  const sslConfig = new SslConfig()
  await sslConfig.init(paper(PACKAGED_TIME + 1))
  expect(await VelmoraFileUtils.exists(SslConfig.getDirectory())).toBe(false)
  expect(await sslConfig.readTimestamp()).toBe(-1)
})
