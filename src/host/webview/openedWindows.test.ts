/*
 * Opens real windows that post to their opener every 100 ms, and checks that only flooding ones
 * get closed, also when the messages come from a frame within the window.
 */
import { expect, onTestFinished, test } from 'vitest'
import { pause } from '../../../tools/pause'
import { closeFloodingWindows } from './openedWindows'

const addressOf = (markup: string) => URL.createObjectURL(new Blob([markup], { type: 'text/html' }))

function openSending(messages: number, isFromFrame = false): Window {
  const app = isFromFrame ? 'parent.opener' : 'opener'
  const sending = addressOf(`<script>
    setInterval(() => { for (let n = 0; n < ${messages}; n++) ${app}.postMessage(n, '*') }, 100)
  </script>`)
  const page = isFromFrame ? addressOf(`<iframe src="${sending}"></iframe>`) : sending
  const opened = window.open(page) as Window
  onTestFinished(() => opened.close())
  return opened
}

test('a window that sends to the app without end is closed, and no other', async () => {
  closeFloodingWindows()
  // One message per tick stays far below the limit of 500, while 1000 pass it in the first tick.
  const [quiet, ...flooding] = [openSending(1), openSending(1000), openSending(1000, true)]
  await expect.poll(() => flooding.map(({ closed }) => closed)).toEqual([true, true])
  await pause(1000)
  expect(quiet.closed).toBe(false)
})
