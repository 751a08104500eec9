import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { appResolution } from './tools/appResolution.ts'
import { browserArgs, findChromium } from './tools/chromium.mjs'
import { keptModules } from './tools/keptModules.ts'
import { offlineApp } from './tools/offlineApp.ts'
import { packagedFiles } from './tools/packagedFiles.ts'
import { pdfRenderer } from './tools/pdfRenderer.ts'

/** A machine that stands still for a moment spoils a test that touches, looks or measures. Twice in a row it is no accident. */
const RETRIES = 1

/**
 * Once tests have laid down two fingers, Chromium sends all later touches to the page around its frames, as long as the tab
 * lives. So these files get tabs of their own.
 */
const WITH_TWO_FINGERS = ['ArticleGraph', 'PagesLayoutManager', 'ShortcutList'].map(
  name => `**/${name}.test.tsx`,
)

const chromium = { browser: 'chromium', viewport: { width: 412, height: 915 } } as const

export default defineConfig({
  test: {
    projects: [
      {
        ...appResolution(true),
        plugins: [offlineApp(), packagedFiles(), pdfRenderer(), keptModules],
        // Found late, a package would make the server reload the tests under way.
        optimizeDeps: { ...appResolution(true).optimizeDeps, entries: ['src/**/*.{ts,tsx}'] },
        test: {
          name: 'app',
          include: ['src/**/*.test.{ts,tsx}'],
          setupFiles: ['tools/cleanDevice.ts', 'tools/patience.ts'],
          globalSetup: ['tools/startSamplePaper.ts'],
          // Real files and frames take their time on a busy machine.
          testTimeout: 60_000,
          hookTimeout: 60_000,
          retry: RETRIES,
          expect: { poll: { timeout: 30_000 } },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findChromium(), args: browserArgs } }),
            instances: [
              { ...chromium, exclude: WITH_TWO_FINGERS },
              { ...chromium, name: 'app (two fingers)', include: WITH_TWO_FINGERS },
            ],
          },
        },
      },
      {
        test: {
          name: 'node',
          include: ['sample-paper/**/*.test.ts', 'tools/**/*.test.ts'],
        },
      },
      {
        test: {
          // the app as `vite build` left it in dist/
          name: 'e2e',
          include: ['e2e/**/*.test.ts'],
          // Each has a browser and a paper's server of its own: they come after all others, a few at a time.
          sequence: { groupOrder: 1 },
          maxWorkers: 3,
          testTimeout: 60_000,
          hookTimeout: 60_000,
          retry: RETRIES,
          expect: { poll: { timeout: 30_000 } },
        },
      },
    ],
  },
})
