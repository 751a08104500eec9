import type { Ref } from 'react'
import { SectionList, type SectionListProps } from 'react-native'

/** The app's list with headed sections: it ends without a glow or a bounce. */
export function VelmoraSectionList<Item, Section>(
  props: SectionListProps<Item, Section> & { ref?: Ref<SectionList<Item, Section>> },
) {
  return <SectionList overScrollMode="never" {...props} />
}

VelmoraSectionList.displayName = 'SectionList'
