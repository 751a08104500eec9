/** The package with its styles: a file of its own in the built app. */
import leaflet from 'leaflet'
import styles from 'leaflet/dist/leaflet.css?inline'

const sheet = document.createElement('style')
sheet.textContent = styles
document.head.append(sheet)

export { leaflet }
