/**
 * The live server and the tests bundle packages beforehand. Left alone, they would put a copy of our `react-native` into
 * that bundle, with a window size, a keyboard and a back key of its own; so packages import the app's one at run time.
 */
import type { Plugin } from 'vite'

const HOST = '/src/host/'

/** Modules that stand between, because packages in the older module format can't import an address. */
const LINKS: Record<string, string> = {
  'react-native': `export * from '${HOST}react-native/reactNative.ts'`,
  'react-native-pager-view': `export { default } from '${HOST}pager/PagerView.tsx'`,
}

export const sharedReactNative = {
  name: 'shared-react-native',
  resolveId: {
    order: 'pre',
    handler(id, importer) {
      if (id.startsWith(HOST)) return { id, external: true }
      return LINKS[id] && importer?.includes('/node_modules/') ? `\0${id}` : null
    },
  },
  load: id => LINKS[id.slice(1)] ?? null,
} satisfies Plugin
