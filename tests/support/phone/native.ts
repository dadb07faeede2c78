import type { Engine } from './engine'
import type { System } from './model'
import type { AppRequest, Network } from './network'
import type { NativeTap } from './screen'
import type { WebView } from './web-view'
import type { Windows } from './windows'
import { Events } from './events'
import { ADDRESS, POSITION, SCREEN } from './model'

type Callback = (result: never) => void

interface NativeCall {
  /** Such as "plus.device.dial". */
  name: string
  /** With the callbacks, so that a test can answer in the system's place. */
  args: unknown[]
}

const VERSION = '1.0.0'
const WIFI = 3
const UNCHECKED = ['bluetooth', 'camera', 'device', 'downloader', 'gallery', 'maps', 'share', 'sqlite', 'uploader', 'zip']

/** Stand-ins for `plus` and `weex`, the two doors from the script to the phone. */
export class Native {
  /** Whatever the stand-ins can't do is noted here, and never answered. */
  readonly calls: NativeCall[] = []
  /** Toasts and loading masks, the oldest first. */
  readonly toasts: string[] = []
  readonly storage = new Map<string, string>()
  /** Events of the whole app: "backbutton", "pause", "resume", messages of the views. */
  readonly events: Events
  readonly plus: Record<string, object>
  readonly weex: object
  position = POSITION
  brand = 'test'
  /** What the user has allowed, as the system tells it. */
  rights: UniApp.GetAppAuthorizeSettingResult | object = {}
  private choose?: (choice: number) => void

  constructor(private readonly system: System, private readonly engine: Engine, private readonly windows: Windows, private readonly network: Network) {
    this.events = new Events(engine)
    this.plus = {
      ...Object.fromEntries(UNCHECKED.map(name => [name, this.noting(`plus.${name}`)])),
      ...this.screenModules(),
      ...this.deviceModules(),
    }
    const modules = this.weexModules()
    this.weex = {
      config: { preload: true, env: { platform: system, scale: SCREEN.scale, deviceWidth: SCREEN.width * SCREEN.scale } },
      requireModule: (name: string) => modules[name],
    }
  }

  /** An object that notes every call but those of its known members. */
  noting(name: string, known: object = {}): object {
    return new Proxy(known, {
      get: (target, key) => key in target || typeof key === 'symbol' || key === 'toJSON' || key === 'then'
        ? Reflect.get(target, key)
        : (...args: unknown[]) => void this.calls.push({ name: `${name}.${key}`, args }),
    })
  }

  /** The user has touched something that the system draws itself. */
  feel(tap: NativeTap): void {
    if ('tab' in tap)
      this.events.emit('tab', { index: tap.tab })
    else if ('choice' in tap)
      this.choose?.(tap.choice)
    else
      this.windows.byId.get(tap.of)?.tapTitleButton(tap.button)
  }

  private showToast(text: string): void {
    this.toasts.push(text)
    this.windows.enqueue(screen => screen.showToast(text))
  }

  private hideToast(): void {
    this.windows.enqueue(screen => screen.hideToast())
  }

  private screenModules(): Record<string, object> {
    const { engine, windows } = this
    const size = { resolutionWidth: SCREEN.width, resolutionHeight: SCREEN.height }
    const launchView = windows.create('_www/__uniappview.html', '1')
    windows.raise(launchView)
    return {
      screen: this.noting('plus.screen', { scale: SCREEN.scale, ...size, getCurrentSize: () => size }),
      navigator: this.noting('plus.navigator', {
        isImmersedStatusbar: () => true,
        getStatusbarHeight: () => windows.screen.insets.top,
        getSafeAreaInsets: () => windows.screen.insets,
        getUIStyle: () => 'light',
        getStatusBarStyle: () => 'dark',
        getOrientation: () => 0,
      }),
      webview: {
        create: windows.create.bind(windows),
        all: () => [...windows.byId.values()],
        getWebviewById: (id: string) => windows.byId.get(id) ?? null,
        getLaunchWebview: () => launchView,
        currentWebview: () => launchView,
        close: (view: WebView) => view.close(),
      },
      nativeUI: this.noting('plus.nativeUI', {
        toast: (text: string) => this.showToast(text),
        closeToast: () => this.hideToast(),
        showWaiting: (text: string) => {
          this.showToast(text)
          return { close: () => this.hideToast() }
        },
        closeWaiting: () => this.hideToast(),
        actionSheet: ({ buttons }: { buttons: { title: string }[] }, done: Callback) => {
          this.choose = choice => engine.answer(done, { index: choice + 1 })
          windows.enqueue(screen => screen.offer(buttons.map(({ title }) => title)))
        },
      }),
      nativeObj: { View: new Proxy(class {}, { construct: () => this.noting('plus.nativeObj.View') }) },
      barcode: this.noting('plus.barcode', {
        create: (...args: unknown[]) => {
          const scanner = this.noting('scanner')
          this.calls.push({ name: 'plus.barcode.create', args: [...args, scanner] })
          return scanner
        },
      }),
    }
  }

  /** A position is kept for a second: until then the app gets the same one again, even if it asks for an address now. */
  private geolocation(): object {
    const module = {
      lastPosition: null as { timestamp: number } | null,
      getCurrentPosition: (done: Callback, _: Callback, { geocode }: PlusGeolocationPositionOptions) => {
        if (!module.lastPosition || Date.now() - module.lastPosition.timestamp > 1000)
          module.lastPosition = Object.assign({ timestamp: Date.now(), coordsType: 'gcj02', coords: this.position }, geocode && { address: ADDRESS })
        this.engine.answer(done, module.lastPosition)
      },
    }
    return module
  }

  private deviceModules(): Record<string, object> {
    const { engine, events, storage, windows } = this
    const listening = { addEventListener: events.on, removeEventListener: events.off }
    return {
      os: { name: this.system, version: '14', language: 'zh-CN' },
      globalEvent: listening,
      key: this.noting('plus.key', { ...listening }),
      runtime: this.noting('plus.runtime', {
        appid: 'test',
        arguments: '',
        channel: '',
        launcher: 'default',
        innerVersion: '1.9.9',
        getProperty: (_: string, done: Callback) => engine.answer(done, { version: VERSION }),
      }),
      storage: {
        getItem: (key: string) => storage.get(key) ?? null,
        setItem: (key: string, value: unknown) => void storage.set(key, String(value)),
        removeItem: (key: string) => void storage.delete(key),
        clear: () => storage.clear(),
        getLength: () => storage.size,
        key: (index: number) => [...storage.keys()][index],
      },
      io: this.noting('plus.io', {
        convertLocalFileSystemURL: (path: string) => path.replace(/^_www/, windows.folder),
        convertAbsoluteFileSystem: (path: string) => path,
      }),
      audio: {
        createPlayer: () => this.noting('player', { isPaused: () => true }),
        getRecorder: () => this.noting('recorder'),
      },
      cache: {
        calculate: (done: Callback) => engine.answer(done, 123_456),
        clear: (done: Callback) => engine.answer(done),
      },
      networkinfo: { getCurrentType: () => WIFI },
      geolocation: this.noting('plus.geolocation', this.geolocation()),
      android: this.noting('plus.android', {
        requestPermissions: (granted: string[], done: Callback) => engine.answer(done, { granted, deniedPresent: [], deniedAlways: [] }),
      }),
    }
  }

  private weexModules(): Record<string, object> {
    const { engine, events, network, windows } = this
    return {
      'plus': {
        getLanguage: () => 'zh-CN',
        getAppAuthorizeSetting: () => engine.fromPhone(this.rights),
        getSystemSetting: () => engine.fromPhone({ locationEnabled: true }),
        getSystemInfoSync: () => engine.fromPhone({
          osName: this.system.toLowerCase(),
          osVersion: this.system === 'iOS' ? '14' : '13',
          osLanguage: 'zh-CN',
          deviceBrand: this.brand,
          deviceModel: 'test',
          deviceId: '1',
          deviceType: 'phone',
          appVersion: VERSION,
          uniPlatform: 'app',
        }),
      },
      'globalEvent': { addEventListener: events.on },
      'clipboard': this.noting('clipboard'),
      'stream': {
        fetch: (request: AppRequest, done: Callback) => void network.send(request).then(reply => engine.call(done, reply)),
      },
      'uni-tabview': this.noting('tabs', {
        onClick: (listener: Callback) => events.on('tab', listener),
        append({ id }: { id: string }, done: Callback) {
          const view = windows.byId.get(id)!
          view.isTab = true
          windows.redraw()
          engine.answer(done, { code: 0 })
        },
      }),
    }
  }
}
