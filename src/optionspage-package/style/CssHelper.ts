/** The app's styles by class names, as the newsstand asks for them. */
import { Css } from '../../views/shared/css/Css'
import { parseClassTable } from '../../views/shared/css/engine/classTable'
import type { StyleState } from '../../views/shared/css/engine/Look'
import { styleStore } from '../../views/shared/css/engine/styleStore'

export const CssHelper = {
  flatten: Css.flatten,
  getStyleObjByCssClasses: Css.getStyleObjByCssClasses,
  get: styleStore.get,

  /** Takes a class table as the paper's server writes it. */
  set({ rnStyles, ...state }: Omit<StyleState, 'rnStyles'> & { rnStyles?: unknown }): void {
    styleStore.set({ ...state, rnStyles: parseClassTable(rnStyles) })
  },
}
