/** How a button of the paper's layout looks in a header, and what it is called. */
import { actionOf } from '../../../../lib/buttons/ACTIONS'
import type { ArticleIcon, ButtonIcon } from '../../../../lib/buttons/models/Icon'
import { strings } from '../../../../lib/core/Services'
import type { SimpleButtonProps } from '../../../shared/buttons/SimpleButton'

/** The colour is that of all that is drawn on the header. */
export function lookOf(button: ArticleIcon, classes: readonly string[], color?: string) {
  const action = button.getAction()
  const { defaultLabelKey, icon } = actionOf(action) ?? {}
  const library = button.isLibraryIcon() && button.isCustomIcon() ? button.getLibrary() : undefined
  return {
    source: sourceOf(button.getIcon()),
    library,
    // The paper's own pictures have colours of their own.
    tintColor: button.isCustomIcon() && !library ? undefined : color,
    fallback: button.isCustomIcon() ? { source: sourceOf(icon), tintColor: color } : undefined,
    cssProps: { classes, cssKey: action },
    accessibilityLabel: (defaultLabelKey && strings(defaultLabelKey)) || button.getText() || undefined,
  }
}

export function sourceOf(icon: ButtonIcon | undefined): SimpleButtonProps['source'] {
  return icon as SimpleButtonProps['source']
}
