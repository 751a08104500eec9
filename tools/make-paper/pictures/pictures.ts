/** Every picture of the paper by its name. */

import { type Picture, paper } from '../drawing/brush.ts'
import { advertPictures } from '../graphics/adverts.ts'
import { comicStrip, washingLine } from '../graphics/comics.ts'
import { countryWeather, northWeather, passGround, riverPanorama, walkGround } from '../graphics/maps.ts'
import { culturePictures } from './culturePictures.ts'
import { northPictures } from './northPictures.ts'
import { smallNorthPictures } from './smallNorthPictures.ts'
import { smallTownPictures } from './smallTownPictures.ts'
import { townPictures } from './townPictures.ts'

/**
 * Gathers the picture groups and some single pictures into one table and draws an entry by name.
 * Where two groups share a key, the later spread replaces the earlier one without a warning, so
 * names must differ across groups.
 */
const PICTURES: Record<string, Picture> = {
  ...townPictures,
  ...culturePictures,
  ...northPictures,
  ...smallTownPictures,
  ...smallNorthPictures,
  ...advertPictures,
  riverPanorama,
  countryWeather,
  northWeather,
  walkGround,
  passGround,
  washingLine,
  comicStrip,
}

export function drawPicture(name: string, width: number, height: number): string {
  const picture = PICTURES[name]
  // Stops on an unknown name rather than calling undefined.
  if (!picture) throw new Error(`There is no picture "${name}"`)
  // Both calls get the same size, so the scene's coordinates fit its sheet.
  return paper(width, height, picture(width, height))
}
