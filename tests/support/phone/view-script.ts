import type { Insets, SCREEN, System } from './model'

export interface ViewFacts {
  system: System
  folder: string
  screen: typeof SCREEN
  insets: Insets
}

/** What a view can ask of the rig. */
export type ViewMessage = { data: unknown } | { close: true } | { native: string }

/** Runs in a web view before its own scripts, and gives it its `plus`. It can use nothing from outside itself. */
export function installPlus({ system, folder, screen, insets }: ViewFacts): void {
  const id = new URLSearchParams(location.search).get('view')
  // Without an id, this page is the screen around the views.
  if (!id)
    return
  const { tellRig } = window as unknown as { tellRig: (id: string, text: string) => void }
  const tell = (message: ViewMessage) => tellRig(id, JSON.stringify(message))

  /** Native maps, pickers and inner web views: any call is taken and noted, and nothing is drawn. */
  function native<Known extends object>(name: string, known: Known): Known {
    const take = () => {
      tell({ native: name })
      return native(`${name}()`, class {})
    }
    return new Proxy(known, {
      get: (target, key) => key in target || typeof key === 'symbol' || key === 'then' || key === 'toJSON' || key.startsWith('__')
        ? Reflect.get(target, key)
        : native(`${name}.${key}`, class {}),
      apply: take,
      construct: take,
    })
  }

  /** The system's own wheel, which stands at a date until the user is done. */
  function pickDate(done: (picked: { date: Date }) => void, _: unknown, { date }: { date: Date }): void {
    tell({ native: 'plus.nativeUI.pickDate' })
    const button = parent.document.body.appendChild(parent.document.createElement('button'))
    button.className = 'sheet wheel'
    button.textContent = '完成'
    button.onclick = () => {
      button.remove()
      done({ date })
    }
  }

  /** Only one view gets the keys. A tap gives them to it; a focus that a script sets doesn't. */
  function takeKeys(): void {
    parent.document.querySelector('.keyed')?.classList.remove('keyed')
    frameElement!.parentElement!.classList.add('keyed')
  }
  addEventListener('touchstart', takeKeys, true)
  for (const type of ['keydown', 'keyup', 'beforeinput']) {
    addEventListener(type, (event) => {
      // A scanner types without a tap, so its field takes nothing unless the view has the keys. Any other field is
      // tapped first, which gives the view the keys: a test may leave that tap out.
      const isScanned = (event.target as HTMLElement).inputMode === 'none'
      if (!isScanned || frameElement!.parentElement!.classList.contains('keyed'))
        return
      event.preventDefault()
      event.stopImmediatePropagation()
    }, true)
  }

  const self = native('view', {
    id,
    getStyle: () => ({ width: screen.width, locale: 'zh-CN' }),
    getSafeAreaInsets: () => insets,
    close: () => tell({ close: true }),
  })
  const plus = native('plus', {
    android: native('plus.android', {
      currentWebview: () => self,
      invoke: (_: object, method: string) => method === 'requestFocus' && takeKeys(),
    }),
    os: { name: system, version: '14' },
    screen: { scale: screen.scale, getCurrentSize: () => ({ resolutionWidth: screen.width, resolutionHeight: screen.height }) },
    io: native('plus.io', { convertLocalFileSystemURL: (path: string) => path.replace(/^_www/, folder) }),
    navigator: native('plus.navigator', {
      isImmersedStatusbar: () => true,
      getStatusbarHeight: () => insets.top,
      getSafeAreaInsets: () => insets,
      getUIStyle: () => 'light',
    }),
    nativeUI: native('plus.nativeUI', { pickDate }),
    webview: native('plus.webview', {
      currentWebview: () => self,
      postMessageToUniNView: (data: unknown) => tell({ data }),
    }),
  })
  Object.assign(window, { plus })
}
