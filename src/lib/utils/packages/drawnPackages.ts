/**
 * Packages that draw, and what others draw with. App logic knows no views: they are handed in before the first screen, and
 * until then this build lacks them.
 */
import type { Packages } from './contracts'

export const drawnPackages: Partial<
  Pick<Packages, 'Dfp' | 'Maps' | 'NativeOptionsPage'> & {
    IubendaContainer: Packages['IubendaCMP']['Container']
  }
> = {}
