/*
 * Checks which advertisement is picked for a place from the text in which a paper sets them up.
 * Each row goes through `getModelFromConfiguration`, which tries one parser after the other and
 * takes the first model of the first parser that finds any. Where no item fits, the paper's own
 * unit may step in. That unit comes from the shared AdsConfig, so the fields set before each test
 * decide the outcome of those rows.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getAdsConfig } from './AdsConfig'
import { type AdConfiguration, AdsHelper } from './AdsHelper'

const OWN = '/1234/own'

beforeEach(() => {
  // 'atf' switches the paper's own unit on at the top, and the bottom would need 'btf'. So 'grid
  // top' can fall back to OWN, while 'grid bottom' gets nothing.
  Object.assign(getAdsConfig(), { adUnitId: OWN, topAd: 'atf', bottomAd: '' })
  vi.restoreAllMocks()
})

const web = { screen: 'grid', type: 'web', position: 'top', id: 'https://a.example/top' }
const native = { screen: 'grid', type: 'native', position: 'inside', id: '/1234/inside' }
const setup = (...items: object[]) => JSON.stringify({ version: '2', items })
/**
 * Splits 'grid top' into the screen 'grid' and the position 'top'.
 */
const at = (place: string) => {
  const [screen = '', position] = place.split(' ')
  return { screen, position } as AdConfiguration
}

// Expected are unit, width and height, or undefined for no advertisement. A missing height gets
// the default of the place, such as 50 at the top, but a written '0' stays 0. The text '1234' is
// valid JSON, a number, and so no unit.
test.each([
  ['a page for the place', setup(web), 'grid top', [web.id, 0, 50]],
  ['a network’s unit among the items', setup(native), 'grid inside', ['/1234/inside', 300, 250]],
  ['sizes with words behind them', setup({ ...web, w: '200px', h: '0' }), 'grid top', [web.id, 200, 0]],
  ['one for the other system', setup({ ...native, os: 'ios' }), 'grid inside', undefined],
  ['one for any system', setup({ ...native, os: '' }), 'grid inside', ['/1234/inside', 300, 250]],
  ['a unit that is none', setup({ ...native, id: 'abc' }), 'grid inside', undefined],
  [
    'an address for a network that wants one',
    setup({ ...native, id: 'abc', provider: 'nativo' }),
    'grid inside',
    ['abc', 300, 250],
  ],
  ['nothing for this screen', setup(web), 'article top', [OWN, 320, 50]],
  [
    'the last of several setups',
    `[${setup(web)}, ${setup({ ...web, id: 'https://b.example' })}]`,
    'grid top',
    ['https://b.example', 0, 50],
  ],
  [
    'the older form',
    JSON.stringify([{ type: 'top_banner', url: 'https://a.example', h: '90' }]),
    'article top',
    ['https://a.example', 320, 90],
  ],
  [
    'the older form’s unit among the items',
    JSON.stringify({ type: 'list_native', ad_unit_id: '/1/a' }),
    'grid inside',
    ['/1/a', 300, 250],
  ],
  ['a unit and nothing else', '/1234/news', 'grid top', ['/1234/news', 320, 50]],
  ['a number', '1234', 'grid top', [OWN, 320, 50]],
  ['no text', undefined, 'grid top', [OWN, 320, 50]],
  ['a place where the paper has switched its own off', undefined, 'grid bottom', undefined],
])('%s: %s at "%s"', (_, data, place, expected) => {
  const model = AdsHelper.getModelFromConfiguration(data, at(place))
  expect(model && [model.unitId, model.width, model.height]).toEqual(expected)
})

test.each([
  ['0', false],
  ['1', true],
])('an advertisement with the flags "%s" can be folded, and is marked: %s', (flag, isOn) => {
  const data = setup({ ...web, collapsable: flag, marked: flag })
  const model = AdsHelper.getModelFromConfiguration(data, at('grid top'))
  expect([model?.collapsable, model?.marked]).toEqual([isOn, isOn])
})

test('who wants the advertisement of one network gets no other', () => {
  const data = setup(native, { ...native, id: 'abc', provider: 'nativo' })
  const place = { ...at('grid inside'), provider: 'nativo' } as const
  // The first item would fit the place too but names no network, so it must not slip in.
  expect(AdsHelper.getModelsFromConfiguration(data, place).map(({ unitId }) => unitId)).toEqual(['abc'])
})
