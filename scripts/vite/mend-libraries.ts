import type { Plugin } from 'vite'
import process from 'node:process'
import { normalizePath } from 'vite'

const CHARTS = 'uni-echarts/src/shared-core.js'
const TOAST = '\n      }, {\n        default: () => [withDirectives(createVNode("uni-toast"'

interface Mend {
  file: string
  /** The only platform whose build has the faulty code; any if left out. */
  platform?: string
  faulty: string
  sound: string
}

/** Faults in libraries: in each `file`, the `sound` code takes the place of the `faulty` one. */
const MENDS: Mend[] = [
  {
    // The picker fills its panel 200 ms after opening, which fails if the user has closed it by then.
    file: 'uni-data-picker/uni-data-picker.vue',
    faulty: 'this.$refs.pickerView.updateData(',
    sound: 'this.$refs.pickerView?.updateData(',
  },
  {
    // Once a first day was clicked, the period grew with each day that a mouse crossed on its way to 确认.
    file: 'uni-datetime-picker/calendar.vue',
    platform: 'h5',
    faulty: 'handleMouse(weeks) {',
    sound: 'handleMouse(weeks) { return;',
  },
  {
    // Where the code of a box ran out of the picture, the edge passed for its end: a part of the code was taken for all of it.
    // Near the edge, half of the white that belongs beside a code is enough: no gap within a code is as wide. The count goes down in
    // whole steps and must end at 0, so it may not begin with a half.
    file: '@zxing/library/esm/core/oned/ITFReader.js',
    faulty: 'quietCount = quietCount < startPattern ? quietCount : startPattern;',
    sound: 'quietCount = Math.trunc(Math.min(quietCount, Math.max(startPattern, this.narrowLineWidth * 5)));',
  },
  {
    // A page that comes back measures its pictures and charts again, also those that its `onShow` has just removed.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'onActivated(reset);',
    sound: 'onActivated(() => rootRef.value && reset());',
  },
  {
    // A page that comes back also restores the position of its scroll views, even of those that are gone.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'realScrollY.value && (main.value.scrollTop = state2.lastScrollTop);',
    sound: 'if (!main.value) return; realScrollY.value && (main.value.scrollTop = state2.lastScrollTop);',
  },
  {
    // A mask that comes and goes while the one before still fades out can stay for good, and takes every tap.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: `"name": "uni-fade"${TOAST}`,
    sound: `"css": false${TOAST}`,
  },
  {
    // A picker puts its wheel away a moment after it has closed, also when the page has gone by then.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: '$picker.remove();\n      rootRef.value.prepend($picker);',
    sound: 'if (!$picker) return; $picker.remove();\n      rootRef.value.prepend($picker);',
  },
  {
    // A date wheel that was left by 取消 opened again where it had stood then, and 完成 took that date.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'state2.valueChangeSource = "";',
    sound: 'state2.valueChangeSource = ""; _setValueArray();',
  },
  {
    // Firefox opens its calendar only from an icon, which can't be seen here. Who clicked the date itself got nothing but a mask over the page.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'let _currentTarget = event.currentTarget;',
    sound: 'if (system.value === "firefox") return event.preventDefault(), inputRef.value.showPicker(); let _currentTarget = event.currentTarget;',
  },
  {
    // A message that follows another one went as early as that one would have.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'showType = "onShowToast";',
    sound: 'showType = "onShowToast"; if (showToastState.visible) { clearTimeout(timeoutId); timeoutId = setTimeout(() => hidePopup("onHideToast"), showToastState.duration); }',
  },
  {
    // When a browser goes back after a reload, at once or by two steps, the framework would remove pages that aren't there, or the very
    // page that it goes to.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'const end = start - delta;',
    sound: 'const end = Math.max(start - delta, keys.findIndex(({ $page }) => $page.id === getStateId()));',
  },
  {
    // After a reload, pages were numbered from the one on top, and got numbers that others have.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'let id = /* @__PURE__ */ getStateId();',
    sound: 'let id = Date.now();',
  },
  {
    // A page that came into sight closed all with a higher number, with all that was typed there. But one that lies below it can have a
    // higher number, too, if it has taken another's place, and one that was closed can have a lower one: that came up again, and heard of nothing.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: `if (cPageId && cPageId > pageId) {
      if (__UNI_FEATURE_TABBAR__ && isTabBarVNode(vnode)) {
        return;
      }`,
    sound: 'if (key2 !== key && !currentPagesMap.has(key2)) {',
  },
  {
    // Where a browser goes back or forward to a tab, that tab didn't count as open, and heard of nothing, not even that it was pulled down.
    // An address that is typed or bookmarked had no number and no place in the history: it could show the page of another such address.
    // The page's own address, and one that leads nowhere, leave the open pages as they are.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: `history2.listen((_to, _from, info) => {
    if (info.direction === "back") {
      removeCurrentPages(Math.abs(info.delta));
    }
  });`,
    sound: `history2.listen((to, from, { direction, delta }) => {
    const { state } = history2;
    const { route, isTabBar } = getApp().$router.resolve(to).meta;
    const isTyped = to !== from && !direction && !state.__id__;
    if (!isTyped && !isTabBar)
      return direction === "back" && route && removeCurrentPages(Math.abs(delta));
    if (isTyped)
      Object.assign(state, createPageState("navigateTo"), { position: state.position + 1 });
    route && [...currentPagesMap].reverse().forEach(([key, page]) => {
      if (!page.$.__isTabBar)
        removePage(key, false);
      else if (isTabBar && (page.$.__isActive = page.route === route))
        state.__id__ = page.$page.id;
    });
    history.replaceState(state, "");
  });`,
  },
  {
    // On a computer, dates are chosen in the browser's own calendar. Who emptied a date there got today's, and so did who typed the
    // first digit of a year: for the browser that is the year 2.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'state2.valueSync = EventTarget.value;',
    sound: 'if (!EventTarget.value) return _close(), trigger("change", {}, { value: "" }); if (EventTarget.value < "1") return; state2.valueSync = EventTarget.value;',
  },
  {
    // A browser that has saved a password also fills it in where a new one is asked for, unless the field tells it what it is for.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'const AUTOCOMPLETES = ["off", "one-time-code"];',
    sound: 'const AUTOCOMPLETES = ["off", "one-time-code", "new-password"];',
  },
  {
    // Puts the parameters of a page on its root element, where "innerHTML" or "onclick" in a link would run script. On a phone it doesn't.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'comp = extend({}, comp);',
    sound: 'comp = extend({}, comp, { inheritAttrs: false });',
  },
  {
    // On a slow network a sign stands in for the page, and gets the same parameters. So does the one that says that the page can't be loaded.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'name: "AsyncLoading",',
    sound: 'name: "AsyncLoading", inheritAttrs: false,',
  },
  {
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'name: "AsyncError",',
    sound: 'name: "AsyncError", inheritAttrs: false,',
  },
  {
    // A chart asks where it stands before it takes a touch. On a slow phone the finger is up again by then, and the tap was lost.
    file: CHARTS,
    faulty: 'querySelect(vueThis',
    sound: 'measured = querySelect(vueThis',
  },
  {
    file: CHARTS,
    faulty: 'function onEnd(event) {\n\t\ttouching.value = false;',
    sound: 'let measured;\n\tasync function onEnd(event) {\n\t\tconst lifted = Date.now();\n\t\ttouching.value = false;\n\t\tisPc && event.preventDefault();\n\t\tawait measured;',
  },
  {
    file: CHARTS,
    faulty: 'Date.now() - state.t < 200',
    sound: 'lifted - state.t < 200',
  },
  {
    // A computer with a touch screen was taken for a phone, and its mouse could neither ask for an amount nor draw earlier days into sight.
    // The browser makes mouse events of each tap, too: `onEnd` above keeps it from that.
    file: CHARTS,
    platform: 'h5',
    faulty: '!("ontouchstart" in window)',
    sound: '!/Android|iPhone|iPad|iPod/.test(navigator.userAgent)',
  },
  {
    // Where a browser doesn't say that it runs on a phone, as on an iPad or a computer with a touch screen, only a mouse drew rows aside:
    // a finger has its place in `touches` alone. There a mouse has it, too.
    file: 'uni-swipe-action-item/wx.wxs',
    platform: 'h5',
    faulty: 'touch = event;',
    sound: 'touch = event.touches[0];',
  },
  {
    // A row stayed half aside when the mouse that drew it slipped off it.
    file: 'uni-swipe-action-item/wx.wxs',
    platform: 'h5',
    faulty: 'function mouseleave(e, ins) {',
    sound: 'function mouseleave(e, ins) { if (movable) mouseup(e, ins);',
  },
  {
    // The line under a list listens to its page's window. A phone keeps that listener when the page is closed, and the page with it.
    file: 'uni-load-more/uni-load-more.vue',
    platform: 'app',
    faulty: 'var currentWebview = page.$getAppWebview();',
    sound: 'var currentWebview = { addEventListener() {} };',
  },
  {
    // Each chart registers the same preprocessor again, which keeps the chart's page in memory for good.
    file: CHARTS,
    faulty: 'echarts.registerPreprocessor(',
    sound: 'setupEchartsCanvas.isDone || (setupEchartsCanvas.isDone = true) && echarts.registerPreprocessor(',
  },
  {
    // A chart whose page is left in the moment in which it begins still measured itself, and failed.
    file: 'uni-echarts/uni-echarts.vue',
    platform: 'h5',
    faulty: 'if (instance == null || instance.isDisposed()) {',
    sound: 'if (!root.value || instance.isDisposed()) {',
  },
  {
    // The drawing library of the charts knows only browsers and WeChat. It takes a phone for a server, and the charts stay blank.
    file: 'zrender/lib/core/env.js',
    faulty: 'if (typeof wx === \'object\'',
    sound: 'if (typeof plus !== \'undefined\' || typeof wx === \'object\'',
  },
]

export function mendLibraries(): Plugin {
  /** Files that the web build has yet to come across. The phone app is built in several steps, each with some of the files. */
  const awaited = new Set(process.env.UNI_PLATFORM === 'h5' ? MENDS.filter(({ platform }) => platform !== 'app').map(({ file }) => file) : [])
  return {
    name: 'mend-libraries',
    enforce: 'pre',
    transform(code, id) {
      // On Windows the framework names its own files with backslashes.
      const [path, part = ''] = normalizePath(id).split('?')
      const mends = MENDS.filter(({ file, platform }) => path.endsWith(file) && (!platform || platform === process.env.UNI_PLATFORM))
      // A request for one part of a Vue file (`?vue&type=…`) is answered from the whole file, which is mended already,
      // unless the part is a file of its own (`&src`).
      if (!mends.length || (part.startsWith('vue') && !part.includes('&src')))
        return
      const misfit = mends.find(({ faulty }) => !code.includes(faulty))
      if (misfit)
        throw new Error(`${misfit.file} no longer has the place that is mended here: ${misfit.faulty}`)
      mends.forEach(({ file }) => awaited.delete(file))
      return { code: mends.reduce((mended, { faulty, sound }) => mended.replaceAll(faulty, () => sound), code), map: null }
    },
    generateBundle() {
      if (awaited.size)
        throw new Error(`The build has no such file, so its faults aren't mended: ${[...awaited].join(', ')}`)
    },
  }
}
