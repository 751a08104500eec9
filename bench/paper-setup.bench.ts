/*
 * Parses one long setup text and reads it into settings, over and over, and compares that with
 * JSON.parse of an object with the same names and values.
 */
import { parse } from '../src/lib/config/PaperSetupService.ts'
import { keys } from '../src/lib/config/settings/keys.ts'
import { readPaperSettings } from '../src/lib/config/settings/paperSettings.ts'
import { JSUtils } from '../src/lib/utils/JSUtils.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'

const TIMES = 1000

export default {
  name: `Reading a full setup text into its typed settings ${TIMES} times, against JSON.parse of the same values`,
  async run() {
    const names = Object.values(JSUtils.flattenObject(keys)).map(String)
    // Every other value holds a space and an ampersand, which are escaped in the text, so decoding
    // is part of the work.
    const setup = Object.fromEntries(names.map((name, index) => [name, index % 2 ? '1' : `${name} & more`]))
    const text = names.map(name => `${name}=${encodeURIComponent(setup[name] ?? '')}`).join('&')
    const json = JSON.stringify(setup)
    return compare(
      async () => {
        for (let time = 0; time < TIMES; time++) {
          const texts = parse(text)
          readPaperSettings(key => texts[key] ?? '')
        }
      },
      async () => {
        for (let time = 0; time < TIMES; time++) JSON.parse(json)
      },
    )
  },
} satisfies Benchmark
