/*
 * Checks the layout for each style of the setup, with tabs off and then on, for eyes and for a
 * screen reader.
 */
import { beforeEach, expect, test } from 'vitest'
import { getFolivoxConfig } from '../../core/Services'
import { setSettings } from '../testSettings'
import { getIndexLayout, IndexLayout } from './indexLayout'

const { ALL_ART, LIST, LIST_WITH_THUMBNAIL, TABS } = IndexLayout

beforeEach(() => {
  // The tests share this configuration, and each one leaves the tabs switched on.
  getFolivoxConfig().enableTabIndexMode = false
})

test.each([
  ['all_art', ALL_ART, ALL_ART],
  ['list_main_thumbs', LIST_WITH_THUMBNAIL, LIST],
  ['list', LIST, LIST],
])('the style %s, for eyes and for a screen reader', (style, seen, heard) => {
  setSettings({ tocStyle: style })
  expect([getIndexLayout(), getIndexLayout(undefined, true)]).toEqual([seen, heard])
  getFolivoxConfig().enableTabIndexMode = true
  expect([getIndexLayout(), getIndexLayout(undefined, true)]).toEqual([TABS, heard])
})
