/** Stands in for the module that holds a page's projects. */
const apps = new Map()

export function initializeApp(options, name = '[DEFAULT]') {
  const app = { name, options }
  apps.set(name, app)
  return app
}

export const getApps = () => [...apps.values()]

export const getApp = (name = '[DEFAULT]') => apps.get(name)

export const deleteApp = async ({ name }) => void apps.delete(name)
