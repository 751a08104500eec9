/** WebKit as GTK has it, over plain WebDriver. It needs a screen, if only a virtual one. */
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { type EngineBrowser, PHONE, pathTo, TYPING_PAUSE } from './EngineBrowser.ts'

/** Phones have it switched on. */
const FEATURES = ['ScreenOrientationAPI']

const PORT = 4477
const DISPLAY = ':77'
/**
 * 412 by 1015 pixels, with 24 bits of colour.
 */
const SCREEN = `${PHONE.width}x${PHONE.height + 100}x24`

/** The name under which WebDriver hands out elements. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf'

const WINDOW = fileURLToPath(new URL('./webkitWindow.py', import.meta.url))

export async function startWebKit(driver: string): Promise<EngineBrowser> {
  // A new folder for each start, handed to the window's program and removed by `end`.
  const folder = mkdtempSync(join(tmpdir(), 'webkit-'))
  const screen = spawn('Xvfb', [DISPLAY, '-screen', '0', SCREEN], { stdio: 'ignore' })
  const service = spawn(driver, [`--port=${PORT}`], {
    stdio: 'ignore',
    env: { ...process.env, DISPLAY, WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1' },
  })
  const end = () => {
    service.kill()
    screen.kill()
    rmSync(folder, { recursive: true, force: true })
  }
  // Gives the screen and the driver time to start before the first request.
  await pause(1500)
  const browserOptions = { binary: WINDOW, args: [folder, ...FEATURES] }
  const { sessionId } = await send('POST', '/session', {
    capabilities: { alwaysMatch: { 'webkitgtk:browserOptions': browserOptions } },
  }).catch(error => {
    end()
    throw error
  })
  // The body decides the method, so commands without parameters still pass `{}` in order to be
  // posted.
  const ask = <Value>(path: string, body?: object) =>
    send(body ? 'POST' : 'GET', `/session/${sessionId}${path}`, body) as Promise<Value>
  await ask('/window/rect', { x: 0, y: 0, ...PHONE })
  // The brackets let an expression begin on a new line; a bare `return` would end there and give
  // nothing.
  const run = <Value>(expression: string) =>
    ask<Value>('/execute/sync', { script: `return (${expression})`, args: [] })

  type Found = Record<string, string>
  // The driver has one current frame, and each question is put to that. It enters a frame, asks,
  // goes through the frames inside and returns to the parent before the next: A with A1 inside,
  // then B, answers in the order A, A1, B. A question must not change the frame itself.
  const askFrames = async <Value>(question: () => Promise<Value>): Promise<Value[]> => {
    const answers: Value[] = []
    for (const frame of await run<Found[]>('[...document.querySelectorAll("iframe")]')) {
      await ask('/frame', { id: { [ELEMENT]: frame[ELEMENT] } })
      answers.push(await question(), ...(await askFrames(question)))
      await ask('/frame/parent', {})
    }
    return answers
  }
  // Back to the page itself, even if a frame vanished halfway; otherwise later commands would go
  // to the wrong place.
  const inFrames = <Value>(question: () => Promise<Value>) =>
    askFrames(question).finally(() => ask('/frame', { id: null }))
  const press = async (text: string) => {
    const found = await ask<Found>('/element', { using: 'xpath', value: pathTo(text) })
    await ask(`/element/${found[ELEMENT]}/click`, {})
    return true
  }

  return {
    open: url => ask('/url', { url }),
    ask: run,
    framedText: async () =>
      (await inFrames(() => run<string>('document.documentElement.innerText').catch(() => ''))).join('\n'),
    async tapText(text) {
      // A frame without the text answers `false`, so a single `true` is enough.
      const pressed = await inFrames(() => press(text).catch(() => false))
      if (!pressed.includes(true)) throw new Error(`Nothing says "${text}"`)
    },
    async askNewWindow(expression) {
      const own = await ask<string>('/window')
      const opened = (await ask<string[]>('/window/handles')).find(handle => handle !== own)
      await ask('/window', { handle: opened })
      // Returns to the reader's window even when the expression fails or has closed the new one,
      // as commands go to whichever window was chosen last.
      return run<never>(expression).finally(() => ask('/window', { handle: own }))
    },
    async tap(x, y) {
      // Whole numbers: the middle of the screen, at 457.5, becomes 458.
      const move = { type: 'pointerMove', duration: 0, x: Math.round(x), y: Math.round(y) }
      const actions = [move, { type: 'pointerDown', button: 0 }, { type: 'pointerUp', button: 0 }]
      await ask('/actions', {
        actions: [{ type: 'pointer', id: 'finger', parameters: { pointerType: 'mouse' }, actions }],
      })
    },
    async type(text) {
      // Three actions for each letter, so "bridge" makes 18, all sent in one request.
      const press = (value: string) => [
        { type: 'keyDown', value },
        { type: 'keyUp', value },
        { type: 'pause', duration: TYPING_PAUSE },
      ]
      await ask('/actions', { actions: [{ type: 'key', id: 'keys', actions: [...text].flatMap(press) }] })
    },
    saveScreenshot: async path =>
      writeFileSync(path, Buffer.from(await ask<string>('/screenshot'), 'base64')),
    async end() {
      // The session ends before its driver is stopped. If the driver no longer answers, the
      // processes and the folder still go.
      await send('DELETE', `/session/${sessionId}`).catch(() => {})
      end()
    },
  }
}

async function send(method: string, path: string, body?: object) {
  const answer = await fetch(`http://127.0.0.1:${PORT}${path}`, {
    method,
    body: body && JSON.stringify(body),
  })
  const { value } = (await answer.json()) as {
    value: { error?: string; message?: string; sessionId?: string }
  }
  // WebDriver puts errors in the same `value` as results, and only the status tells them apart.
  if (!answer.ok) throw new Error(`${method} ${path}: ${value.error} ${value.message}`)
  return value
}
