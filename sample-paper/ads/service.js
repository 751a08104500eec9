/**
 * Stands in for the script of an ad service. Units that it has in stock get their advertisement, all others nothing; who
 * listens is told which. The stock is markup by unit.
 */
globalThis.openAdService = stock => {
  const slots = []
  const listeners = []
  const targeting = {}

  function render(slot) {
    const markup = stock[slot.unit]
    const place = document.getElementById(slot.id)
    place?.replaceChildren()
    if (place && markup) draw(place, markup)
    for (const listener of listeners) listener({ slot, isEmpty: !markup, size: markup ? slot.size : null })
  }

  /** In a frame of its own, which has no address. */
  function draw(place, markup) {
    const frame = place.appendChild(document.createElement('iframe'))
    frame.style.cssText = 'display:block;width:100%;height:100%;border:0'
    const page = frame.contentDocument
    page.open()
    page.write(`<style>html, body { height: 100%; margin: 0 }</style>${markup}`)
    page.close()
  }

  const service = {
    addEventListener: (event, listener) => event === 'slotRenderEnded' && listeners.push(listener),
    setTargeting: (key, value) => {
      targeting[key] = value
    },
    getTargeting: key => targeting[key],
    setPrivacySettings() {},
    refresh: (chosen = slots) => chosen.forEach(render),
  }

  const waiting = globalThis.googletag?.cmd ?? []
  globalThis.googletag = {
    apiReady: true,
    cmd: { push: command => command() },
    pubads: () => service,
    enableServices() {},
    defineSlot(unit, size, id) {
      const slot = {
        unit,
        size,
        id,
        addService: () => slot,
        getSlotElementId: () => id,
        getAdUnitPath: () => unit,
      }
      slots.push(slot)
      return slot
    },
    display: id => slots.filter(slot => slot.id === id).forEach(render),
  }
  for (const command of waiting) command()
}
