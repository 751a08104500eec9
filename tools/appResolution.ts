/** How the app's imports are resolved, in the build and in the tests alike. */
import { fileURLToPath } from 'node:url'
import type { UserConfig } from 'vite'

const WEB_FIRST = ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json']

export const appResolution = (development: boolean) =>
  ({
    resolve: {
      alias: [
        {
          find: /^react-native$/,
          replacement: fileURLToPath(new URL('../src/host/react-native/reactNative.ts', import.meta.url)),
        },
      ],
      extensions: WEB_FIRST,
    },
    define: { __DEV__: JSON.stringify(development), global: 'globalThis' },
    worker: { format: 'es' },
  }) satisfies UserConfig
