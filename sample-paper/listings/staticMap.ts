/**
 * Maps, under "/maps/" on the second port. "/maps/api/staticmap" is a picture of the coast at Port Ellory, wherever one asks
 * for; "/maps/12/2190/1522.svg" a tile of a map to move about in.
 */
import { type Answer, failure, type Operation } from '../answers.ts'
import { HOME } from './eventCalendar.ts'

const [WIDTH, HEIGHT] = [800, 600]

const COAST = `
    <path fill="#f1ecdf" d="M-9000-9000H40V-900C90-300 10-120 60-40S30 60 90 120 60 500 120 900V9000H-9000Z"/>
    <path stroke="#bcd9e0" stroke-width="12" d="M-900-60C-400-140-200 40-60 0S40 20 70 20"/>
    <g stroke="#fff" stroke-width="5"><path d="M-20-900C-60-300-30-80-20 0S0 300 30 900"/><path d="M-900 60-20 40M-30-60-500-300"/></g>
    <g stroke="#d9d1bf" stroke-width="2"><path d="M-90-40v70M-60-45v80M-100-20h70M-100 22h70M-10 60h50M-5 90h60"/></g>`

const TILE = 256
const UNITS_IN_A_DEGREE = 1400

export const mapTile: Operation = ({ path }): Answer => {
  const [, zoom, column, row] = path.match(/^\/maps\/(\d+)\/(\d+)\/(\d+)\.svg$/)?.map(Number) ?? []
  if (zoom === undefined || column === undefined || row === undefined)
    return failure(404, 'There is no such tile.')
  const world = TILE * 2 ** zoom
  const latitude = (HOME.latitude * Math.PI) / 180
  const x = world * (0.5 + HOME.longitude / 360) - column * TILE
  const y = world * (0.5 - Math.asinh(Math.tan(latitude)) / (2 * Math.PI)) - row * TILE
  return {
    type: 'image/svg+xml',
    body: `<svg xmlns="http://www.w3.org/2000/svg" width="${TILE}" height="${TILE}">
  <rect width="100%" height="100%" fill="#bcd9e0"/>
  <g transform="translate(${x} ${y}) scale(${world / 360 / UNITS_IN_A_DEGREE})" fill="none" stroke-linecap="round">${COAST}</g>
</svg>`,
  }
}

/** A pin stands in the middle; a search by distance has a circle around it, whose size the zoom tells. */
export const staticMap: Operation = ({ query }) => {
  const zoom = Number(query.get('zoom') ?? 15)
  const scale = 1.6 * 2 ** ((Math.min(zoom, 15) - 15) / 4)
  const circle = query.has('path')
    ? `<circle cx="${WIDTH / 2}" cy="${HEIGHT / 2}" r="${HEIGHT * 0.36}" fill="#1565c0" fill-opacity=".2"/>`
    : ''
  return {
    type: 'image/svg+xml',
    body: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}" width="${WIDTH}" height="${HEIGHT}">
  <rect width="100%" height="100%" fill="#bcd9e0"/>
  <g transform="translate(${WIDTH / 2} ${HEIGHT / 2}) scale(${scale})" fill="none" stroke-linecap="round">${COAST}</g>
  ${circle}
  <path d="M${WIDTH / 2} ${HEIGHT / 2}c-4-18-18-22-18-38a18 18 0 0 1 36 0c0 16-14 20-18 38Z" fill="#1565c0" stroke="#fff" stroke-width="2"/>
</svg>`,
  }
}
