import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { appResolution } from './tools/appResolution.ts'
import { findChromium } from './tools/chromium.ts'

export default defineConfig({
  test: {
    projects: [
      {
        ...appResolution(true),
        test: {
          name: 'app',
          include: ['src/**/*.test.{ts,tsx}'],
          setupFiles: ['tools/cleanDevice.ts'],
          globalSetup: ['tools/startSamplePaper.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findChromium() } }),
            instances: [{ browser: 'chromium', viewport: { width: 412, height: 915 } }],
          },
        },
      },
      {
        test: {
          name: 'node',
          include: ['sample-paper/**/*.test.ts', 'tools/**/*.test.ts'],
        },
      },
    ],
  },
})
