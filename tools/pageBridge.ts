/** Puts `/bridge.js` into the build: the script by which the publisher's pages speak with the app that it comes from. */
import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const BRIDGE = readFileSync(new URL('../src/host/webview/bridge.js', import.meta.url), 'utf8')

const APPS = `[new URL(document.currentScript.src).origin.replace(/:\\d+$/, '')]`

export const pageBridge: Plugin = {
  name: 'page-bridge',
  apply: 'build',
  generateBundle() {
    this.emitFile({ type: 'asset', fileName: 'bridge.js', source: `(${BRIDGE})(${APPS})\n` })
  },
}
