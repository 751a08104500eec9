/** The paper's own table of contents: a web page as high as its content, which scrolls together with what stands around it. */
import { VelmoraScrollView } from '../../../shared/scroll/VelmoraScrollView'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import type { BaseWebViewProps } from '../../../shared/webview/BaseWebView'
import { IndexBase, type IndexBaseProps } from '../lists/IndexBase'
import { CONTENT_ID, getIndexDocument, getLoadedScript } from './indexDocument'

type CustomIndexProps = Pick<IndexBaseProps, 'SpecialComponent' | 'specialPosition'> &
  Pick<BaseWebViewProps, 'onLocal'> & {
    customIndexHtml: string
    /** Of the files. */
    folders: readonly string[]
  }

export class CustomIndex extends IndexBase<CustomIndexProps> {
  protected override renderCenter() {
    const { customIndexHtml, folders, onLocal } = this.props
    return (
      <VelmoraScrollView>
        {this.getHeader(0)}
        <AutoHeightWebView
          source={{ html: getIndexDocument(customIndexHtml), folders }}
          injectedJavaScript={getLoadedScript()}
          htmlContentId={CONTENT_ID}
          onLocal={onLocal}
        />
        {this.getFooter()}
      </VelmoraScrollView>
    )
  }
}
