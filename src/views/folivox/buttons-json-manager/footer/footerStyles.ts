import { StyleSheet } from 'react-native'

/** Of the labels and of what stands inside an icon. */
export const FOOTER_TEXT_SIZE = 12

export const footerStyles = StyleSheet.create({
  parent: { flex: 1, padding: 6 },
  imageParent: { flex: 1, alignItems: 'center' },
  imageTextParent: { position: 'absolute', alignItems: 'center' },
  imageText: { fontSize: FOOTER_TEXT_SIZE },
  text: { fontSize: FOOTER_TEXT_SIZE },
})
