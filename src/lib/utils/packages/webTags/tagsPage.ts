/** The page in which the web tags work. */
import entry from './page/entry.js?raw'
import firebase from './page/firebase.js?raw'
import googleTag from './page/googleTag.js?raw'

/** Build settings: where the tags come from. */
export function tagsPage(): string {
  const {
    VITE_FIREBASE_HOST: firebaseHost = 'https://www.gstatic.com',
    VITE_TAG_HOST: tagHost = 'https://www.googletagmanager.com',
  } = import.meta.env
  const scripts = [entry, googleTag].map(text => `<script>{${text.replace('TAG_HOST', tagHost)}}</script>`)
  const module = firebase.replaceAll('FIREBASE_HOST', firebaseHost)
  return `<!doctype html><title></title>${scripts.join('')}<script type="module">${module}</script>`
}
