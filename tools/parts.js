/** Puts the parts of the built app together. Each script hands in one, which runs when it is asked for. */
globalThis.appParts = (() => {
  const folder = document.currentScript.src.replace(/[^/]*$/, '')
  const written = new Map()
  const made = new Map()
  const coming = new Map()

  /** Runs a part once, when all that it needs has come. */
  function run(name) {
    if (!made.has(name)) {
      const exports = {}
      made.set(name, exports)
      try {
        written.get(name).write(exports, path => run(path.slice('./'.length)))
      } catch (error) {
        made.delete(name)
        throw error
      }
    }
    return made.get(name)
  }

  /** A script that can't be had is asked for anew the next time. */
  function fetchPart(name) {
    if (!coming.has(name)) {
      const arrival = new Promise((resolve, reject) => {
        // The page itself names those of the start. When it is complete, one that is missing has failed.
        const isOnItsWay = script => script.src === folder + name && document.readyState !== 'complete'
        const script = [...document.scripts].find(isOnItsWay) ?? document.createElement('script')
        script.addEventListener('load', resolve)
        const fail = () => {
          script.remove()
          coming.delete(name)
          reject(new Error(`A part of the app can't be loaded: ${name}`))
        }
        script.addEventListener('error', fail)
        // One of the page's own may have failed before anybody asked for it.
        if (script.src) addEventListener('load', () => written.has(name) || fail(), { once: true })
        if (!script.src) document.head.append(Object.assign(script, { src: folder + name }))
      })
      coming.set(name, arrival)
    }
    return coming.get(name)
  }

  async function bring(name, asked = new Set()) {
    if (asked.has(name)) return
    asked.add(name)
    if (!written.has(name)) await fetchPart(name)
    await Promise.all(written.get(name).needs.map(need => bring(need, asked)))
  }

  return {
    add: (name, needs, write) => written.set(name, { needs, write }),
    load: name => bring(name).then(() => run(name)),
  }
})()
