/*
 * One list of plugins serves both the live server and the production build; a plugin meant for one
 * of them says so itself, as `startAgain` does with `apply: 'build'`.
 */
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { appResolution } from './tools/appResolution.ts'
import { classicScripts } from './tools/classicScripts.ts'
import { compactFonts } from './tools/compactFonts.ts'
import { contentPolicy } from './tools/contentPolicy.ts'
import { offlineApp } from './tools/offlineApp.ts'
import { packagedFiles } from './tools/packagedFiles.ts'
import { pageBridge } from './tools/pageBridge.ts'
import { pdfRenderer } from './tools/pdfRenderer.ts'
import { startAgain } from './tools/startAgain.ts'

/**
 * `command` is 'serve' for the live server, so `appResolution` gets true there, as in the app's
 * tests, and false for `vite build`. Spread after `plugins`, its result would replace that list if
 * it had one of its own.
 */
export default defineConfig(({ command }) => ({
  plugins: [
    react(),
    offlineApp(),
    packagedFiles(),
    pageBridge,
    compactFonts,
    pdfRenderer(),
    classicScripts,
    startAgain,
    contentPolicy,
  ],
  ...appResolution(command === 'serve'),
  // The script of the start is large, but kept on the device after the first visit.
  build: { target: 'es2023', chunkSizeWarningLimit: 2500 },
}))
