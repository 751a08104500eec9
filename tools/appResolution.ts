/** How the app's imports are resolved, in the build and in the tests alike. */
import { fileURLToPath } from 'node:url'
import type { Plugin, UserConfig } from 'vite'
import { sharedReactNative } from './sharedReactNative.ts'

const hostFile = (path: string) => fileURLToPath(new URL(`../src/host/${path}`, import.meta.url))

/** Where packages have something of their own for browsers that serves worse than what they have for devices. */
const AS_ON_DEVICES = [
  // The tabs swipe by our pager, and not by a script, which would stop at web documents.
  { find: /^\.\/Pager$/, replacement: './Pager.android' },
  // Back closes the drawer, and not only Escape.
  { find: /^\.\.\/utils\/addCancelListener(\.js)?$/, replacement: '../utils/addCancelListener.native.js' },
  // Views that go call what their `ref` callback has returned, as elements do.
  { find: /^.*\/mergeRefs\/index\.js$/, replacement: hostFile('react-native/mergeRefs.ts') },
  {
    find: /^\.\.\/Utilities\/useMergeRefs\.js$/,
    replacement: 'react-native-web/dist/modules/useMergeRefs/index.js',
  },
  // Screens tell those who have opened them what has come of it.
  { find: /^\.\/checkSerializable(\.js)?$/, replacement: hostFile('react-native/checkSerializable.ts') },
]

/** For packages that are bundled beforehand. */
const asOnDevices: Plugin = {
  name: 'as-on-devices',
  resolveId(id, importer) {
    const file = AS_ON_DEVICES.find(({ find }) => find.test(id))
    return file ? this.resolve(file.replacement, importer) : null
  },
}

const WEB_FIRST = ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json']

export const appResolution = (development: boolean) =>
  ({
    resolve: {
      alias: [
        { find: /^react-native$/, replacement: hostFile('react-native/reactNative.ts') },
        { find: /^react-native-pager-view$/, replacement: hostFile('pager/PagerView.tsx') },
        { find: /^react-native-screens$/, replacement: hostFile('react-native/noScreens.ts') },
        ...AS_ON_DEVICES,
      ],
      extensions: WEB_FIRST,
    },
    optimizeDeps: {
      // Found late, a package of a worker would make the live server reload the page.
      entries: ['index.html', 'src/host/*/*Worker.ts'],
      rolldownOptions: { resolve: { extensions: WEB_FIRST }, plugins: [sharedReactNative, asOnDevices] },
    },
    define: { __DEV__: JSON.stringify(development), global: 'globalThis' },
    worker: { format: 'es' },
  }) satisfies UserConfig
