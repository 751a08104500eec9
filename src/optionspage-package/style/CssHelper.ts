/** The app's styles by class names, as the newsstand asks for them. */
import { Css } from '../../views/shared/css/Css'
import { parseClassTable } from '../../views/shared/css/engine/classTable'
import type { StyleState } from '../../views/shared/css/engine/Look'
import { styleStore } from '../../views/shared/css/engine/styleStore'

type WindowSize = { width: number; height: number }

export const CssHelper = {
  flatten: Css.flatten,
  getStyleObjByCssClasses: Css.getStyleObjByCssClasses,
  get: styleStore.get,

  /** Takes a class table as the paper's server writes it. */
  set({ rnStyles, ...state }: Omit<StyleState, 'rnStyles'> & { rnStyles?: unknown }): void {
    styleStore.set({ ...state, rnStyles: parseClassTable(rnStyles) })
  },

  /** Each change draws everything again that has classes. */
  setWindowSize(window: WindowSize): void {
    const { width, height } = styleStore.get().window ?? {}
    if (window.width !== width || window.height !== height) styleStore.set({ window })
  },
}
