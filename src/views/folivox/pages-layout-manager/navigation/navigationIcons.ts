/** The two sets of arrows beside the pages: version 1 are tabs, version 2 discs. */
import { arrows } from '../icons/arrows'
import {
  NAVIGATION_PARENT_BUTTON,
  NAVIGATION_PARENT_ROUND_BUTTON,
  NAVIGATION_ROUND_BUTTON_HEIGHT,
} from './sizes'

export const ICONS = {
  1: {
    images: arrows[1],
    resizeMode: 'stretch',
    style: { opacity: 0.6 },
    /** Of a whole column. */
    height: NAVIGATION_PARENT_BUTTON,
  },
  2: {
    images: arrows[2],
    resizeMode: 'contain',
    style: { height: NAVIGATION_ROUND_BUTTON_HEIGHT, margin: 2 },
    height: NAVIGATION_PARENT_ROUND_BUTTON,
  },
} as const

export type NavigationAction = keyof (typeof ICONS)[2]['images']
