/** How the app's imports are resolved, in the build and in the tests alike. */
import { fileURLToPath } from 'node:url'
import type { Plugin, UserConfig } from 'vite'
import { sharedReactNative } from './sharedReactNative.ts'

const hostFile = (path: string) => fileURLToPath(new URL(`../src/host/${path}`, import.meta.url))

/** The tabs swipe as on Android: by our pager, and not by a script, which would stop at web documents. */
const TABS_PAGER = { find: /^\.\/Pager$/, replacement: './Pager.android' }

/** For packages that are bundled beforehand. */
const tabsPager: Plugin = {
  name: 'tabs-pager',
  resolveId(id, importer) {
    return TABS_PAGER.find.test(id) ? this.resolve(TABS_PAGER.replacement, importer) : null
  },
}

const WEB_FIRST = ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json']

export const appResolution = (development: boolean) =>
  ({
    resolve: {
      alias: [
        { find: /^react-native$/, replacement: hostFile('react-native/reactNative.ts') },
        { find: /^react-native-pager-view$/, replacement: hostFile('pager/PagerView.tsx') },
        TABS_PAGER,
      ],
      extensions: WEB_FIRST,
    },
    optimizeDeps: {
      // Found late, a package of a worker would make the live server reload the page.
      entries: ['index.html', 'src/host/*/*Worker.ts'],
      rolldownOptions: { resolve: { extensions: WEB_FIRST }, plugins: [sharedReactNative, tabsPager] },
    },
    define: { __DEV__: JSON.stringify(development), global: 'globalThis' },
    worker: { format: 'es' },
  }) satisfies UserConfig
