import { isWeb } from './system'

/** Keeps a page where it is scrolled to, or lets it go again. In a browser all pages share one body. */
export function holdScroll(page: Pick<Page.PageInstance, '$getAppWebview'> | undefined, isHeld: boolean): void {
  const overflow = isHeld ? 'hidden' : ''
  if (isWeb())
    document.body.style.overflow = overflow
  else
    page?.$getAppWebview?.()?.evalJS(`document.body.style.overflow = '${overflow}'`)
}
