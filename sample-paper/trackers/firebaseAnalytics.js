/** Stands in for the module that reports a project's events. */
const recorder = new URL('../../firebase', import.meta.url)

function report(analytics, command, ...details) {
  // The project's name comes first, then the command. JSON writes undefined in a list as null, so
  // an event "open" without parameters arrives as ["[DEFAULT]","event","open",null].
  const body = JSON.stringify([analytics.app.name, command, ...details])
  // `keepalive` lets a report outlive the page that sends it; `no-cors` keeps the answer
  // unreadable to the page.
  fetch(recorder, { method: 'POST', mode: 'no-cors', keepalive: true, body })
}

export const initializeAnalytics = (app, options) => ({ app, options })

export const getAnalytics = app => initializeAnalytics(app)

export const isSupported = async () => true

export const logEvent = (analytics, name, parameters) => report(analytics, 'event', name, parameters)

export const setUserId = (analytics, id) => report(analytics, 'user', id)

export const setUserProperties = (analytics, properties) => report(analytics, 'properties', properties)

export const setAnalyticsCollectionEnabled = (analytics, enabled) => report(analytics, 'enabled', enabled)
