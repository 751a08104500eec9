/** Stands for the screens of the whole app in tests. */
import { NavigationService } from './NavigationService'

type Opened = [route: string, params: unknown]

/** Calls back with each screen that the app opens. */
export function onScreenOpened(callback: (...screen: Opened) => void): void {
  NavigationService.main.setRef({
    dispatch({ payload = {} }) {
      const [target] = 'routes' in payload ? [payload.routes].flat() : [payload]
      const { name, params } = target as { name: string; params: unknown }
      callback(name, params)
    },
  })
}

/** For a screen by itself, which leads nowhere. */
export const navigation = {
  navigate() {},
  dispatch() {},
  canGoBack: () => false,
  popToTop() {},
  addListener: () => () => {},
}
