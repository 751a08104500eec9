/*
 * Plays small films, written as pages with scripts, in the card within a real browser. The scripts
 * stand in for the player and report what it does, and the tests mostly read the outcome from the
 * title, which goes away while a film plays. Between them they cover a player that comes late, a
 * change of size during play, and a player that can't be loaded at first.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { networkReturn } from '../../../../host/network/networkReturn'
import { newsItem } from '../../layouts/testItems'
import { CardMerideVideo } from './CardMerideVideo'

/** A film whose player takes its time. */
const HTML = `<script>
  const tell = type => ReactNativeWebView.postMessage(JSON.stringify({ type }))
  setTimeout(() => {
    videoElement = { play: () => tell('VIDEO_STARTED'), pause: () => tell('VIDEO_PAUSED') }
    tell('VIDEO_READY')
  }, 500)
</script>`

const size = { width: 300, height: 300 }

// The two cards begin the wrong way round: the one with `autoplay` is no longer looked at, and the
// other has to play without it.
test('the film that the reader looks at plays, and no other, whenever its player comes', async () => {
  const [before, now] = [createRef<CardMerideVideo>(), createRef<CardMerideVideo>()]
  await render(
    <View>
      <CardMerideVideo ref={before} autoplay item={newsItem({ title: 'Before', html: HTML })} style={size} />
      <CardMerideVideo ref={now} item={newsItem({ title: 'Now', html: HTML })} style={size} />
    </View>,
  )
  // Called right after rendering, while the players still need their half second, so the cards
  // must remember it until then.
  before.current?.setActive(false)
  now.current?.setActive(true)
  // A film that plays has no title over it.
  const title = (name: string) => page.getByText(name)
  await expect.element(title('Now')).not.toBeInTheDocument()
  // Hiding pauses the film, which brings its title back; showing it again must go on without
  // another `setActive`.
  now.current?.setHidden(true)
  await expect.element(title('Now')).toBeInTheDocument()
  now.current?.setHidden(false)
  await expect.element(title('Now')).not.toBeInTheDocument()
  // Checked last, when the first player has had time to come as well: it must not have started.
  await expect.element(title('Before')).toBeInTheDocument()
})

/** It ends as soon as its box is lower. */
const SHORT_FILM = `<div id="box" data-height="360" style="height: 300px"></div><script>
  const tell = type => ReactNativeWebView.postMessage(JSON.stringify({ type }))
  setTimeout(() => {
    const play = () => {
      tell('VIDEO_STARTED')
      const playing = setInterval(() => {
        if (box.style.height !== '200px') return
        clearInterval(playing)
        tell('VIDEO_ENDED')
      }, 100)
    }
    videoElement = { play, pause() {} }
    tell('VIDEO_READY')
  })
</script>`

test('a film plays on when the device is turned', async () => {
  const onVideoEnd = vi.fn()
  // One item for both renderings, so that nothing but the height changes.
  const item = newsItem({ title: 'Film', html: SHORT_FILM })
  const card = (height: number) => (
    <CardMerideVideo autoplay item={item} style={{ width: 300, height }} onVideoEnd={onVideoEnd} />
  )
  const screen = await render(card(300))
  // Waits until the film plays; turned earlier, the test would say nothing about playing on.
  await expect.element(page.getByText('Film')).not.toBeInTheDocument()
  await screen.rerender(card(200))
  // The film reports its end only from a box 200 pixels high, so this call proves that the new
  // height reached the page that was playing.
  await expect.poll(() => onVideoEnd.mock.calls.length).toBe(1)
})

/** Its player comes at the second call. */
const shyFilm = () => `<script>
  const call = new XMLHttpRequest()
  call.open('GET', '${inject('pages')}/news/pictures/shy.jpg?for=${crypto.randomUUID()}', false)
  call.send()
  const player = new EventTarget()
  const tell = type => player.dispatchEvent(new CustomEvent(type, { detail: { player: film } }))
  const film = { play: () => tell('PLAY'), pause() {} }
  if (call.status === 200) globalThis.Meride = {
    initEmbed: () => setTimeout(tell, 100, 'READY'),
    getPlayer: () => player,
    EventType: { READY: 'READY', PLAY: 'PLAY' },
  }
</script><script>
Meride.initEmbed({ embedID: 1, width: 640 });
</script>`

// The first call gets no player, and the second script fails for want of `Meride`. The random part
// of the address gives each film a count of its own.
test('a film whose player couldn’t be had plays once the network may be back', async () => {
  // Only watched: the real `wait` still runs, or `tell` would wake nobody.
  const wait = vi.spyOn(networkReturn, 'wait')
  await render(<CardMerideVideo autoplay item={newsItem({ title: 'Film', html: shyFilm() })} style={size} />)
  // The card has to be waiting before the network is reported back.
  await expect.poll(() => wait.mock.calls.length).toBe(1)
  networkReturn.tell()
  // The title goes only when a film plays, so the page was loaded again and found its player.
  await expect.element(page.getByText('Film')).not.toBeInTheDocument()
})
