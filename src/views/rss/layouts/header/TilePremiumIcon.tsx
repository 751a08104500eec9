/** The mark of texts that only subscribers read. */
import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { ImageComponent } from '../../../shared/image/ImageComponent'

export function TilePremiumIcon({ show = false, url }: { show?: boolean; url?: string }) {
  // After one failure the badge stays away while it is mounted, so that no empty square of 18
  // points is left beside the date.
  const [hasFailed, setFailed] = useState(false)
  if (!show || !url || hasFailed) return null
  return (
    <ImageComponent source={url} resizeMode="contain" style={styles.badge} onError={() => setFailed(true)} />
  )
}

const styles = StyleSheet.create({ badge: { width: 18, height: 18, marginStart: 4, alignSelf: 'center' } })
