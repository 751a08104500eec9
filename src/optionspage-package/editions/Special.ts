import { Publication } from './Publication'

/** A special section. */
export class Special extends Publication {}
