import { Route } from './Route'

/** A line between routes of the drawer. */
export class RouteSeparator extends Route {}
