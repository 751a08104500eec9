/** Stands in for the player of a film service: it puts a film into the element "film-NUMBER" and tells what it does. */
globalThis.Meride ??= (() => {
  const players = new Map()

  /** Events of the film, and what the service calls them. */
  const EVENTS = {
    loadeddata: 'READY',
    play: 'PLAY',
    pause: 'PAUSE',
    ended: 'ENDED',
    error: 'ERROR',
    webkitbeginfullscreen: 'ENTER_FULLSCREEN',
    webkitendfullscreen: 'EXIT_FULLSCREEN',
  }

  function initEmbed({ embedID, muted = false }) {
    const place = document.querySelector(`#film-${embedID}`)
    const film = document.createElement('video')
    const player = new EventTarget()
    players.set(String(embedID), player)
    for (const [event, type] of Object.entries(EVENTS)) {
      film.addEventListener(event, () => {
        const detail = { player: film, error: film.error?.message }
        player.dispatchEvent(new CustomEvent(type, { detail }))
      })
    }
    const { film: address, width, height } = place.dataset
    Object.assign(film, { muted, playsInline: true, controls: true, preload: 'auto', src: address })
    film.style.cssText = `display:block;object-fit:cover;width:${width ? `${width}px` : '100%'};height:${height}px`
    place.replaceChildren(film)
  }

  return {
    initEmbed,
    getPlayer: ({ embedID }) => players.get(String(embedID)),
    EventType: Object.fromEntries(Object.values(EVENTS).map(type => [type, type])),
  }
})()
