/** Asks for the language into which articles are translated. While there is one, the same button goes back to the paper's own. */
import { StyleSheet } from 'react-native'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { TranslationManager } from '../../../../lib/issues/translation/TranslationManager'
import { colors } from '../../../../lib/utils/colors'
import { MyBottomSheet } from '../../../shared/modal/MyBottomSheet'
import type { BottomSheetOption } from '../../../shared/modal/SheetOption'
import type { FolivoxArticleLayoutManager } from '../mode/FolivoxArticleLayoutManager'
import { FlagIconComponent } from './FlagIconComponent'

export function chooseLanguage(manager: FolivoxArticleLayoutManager): void {
  const config = getFolivoxConfig()
  if (config.translationsAvailable.length === 0) return
  const { currentTranslationLanguage: current } = config
  if (current) {
    const isTranslated = manager.getCurrentPane()?.isTranslated(current)
    config.resetCurrentTranslationLanguage()
    EventRegister.emit('TRANSLATE_CHANGE_BUTTON_BADGE')
    // Those that are drawn: the open one and its neighbours.
    for (const pane of manager.articleRefs.values()) pane.translate()
    // There was no translation: the reader wants another one.
    if (isTranslated) return
  }

  const { lastTranslationLanguage } = config
  // The last one stays in front for the next time.
  config.translationsAvailable.sort(
    (a, b) => Number(b.language === lastTranslationLanguage) - Number(a.language === lastTranslationLanguage),
  )
  const options = config.translationsAvailable.map(({ language, name }): BottomSheetOption => {
    const isLast = language === lastTranslationLanguage
    return {
      title: name,
      icon: <FlagIconComponent language={language} style={styles.flag} />,
      style: isLast && styles.last,
      textStyle: isLast && styles.lastName,
      onPress() {
        TranslationManager.forgetFailures()
        config.setCurrentTranslationLanguage(language)
        EventRegister.emit('TRANSLATE_CHANGE_BUTTON_BADGE')
        manager.getCurrentPane()?.translate(language)
      },
    }
  })
  MyBottomSheet.show({ options })
}

const styles = StyleSheet.create({
  flag: { width: 30, height: 30 },
  last: { borderBottomWidth: 1, borderBottomColor: colors.black },
  lastName: { fontWeight: 'bold' },
})
