import type { Plugin } from 'vite'

const TOAST = '\n      }, {\n        default: () => [withDirectives(createVNode("uni-toast"'

/** Places where a library trips over its own timing. */
const MENDS = [
  {
    // Fills its panel 200 ms after opening, also if the user has closed it by then.
    file: 'uni-data-picker/uni-data-picker.vue',
    faulty: 'this.$refs.pickerView.updateData(',
    sound: 'this.$refs.pickerView?.updateData(',
  },
  {
    // A page that comes back measures its pictures and charts again, also those that its `onShow` has just removed.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'onActivated(reset);',
    sound: 'onActivated(() => rootRef.value && reset());',
  },
  {
    // Likewise it restores the position of scroll views that are gone.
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
    // Puts its wheel away a moment after it has closed, also when the page has gone by then.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: '$picker.remove();\n      rootRef.value.prepend($picker);',
    sound: 'if (!$picker) return; $picker.remove();\n      rootRef.value.prepend($picker);',
  },
  {
    // The browser's back button can be quicker than a page that is loaded again, and then takes away pages that aren't there yet.
    file: 'uni-h5/dist/uni-h5.es.js',
    faulty: 'const end = start - delta;',
    sound: 'const end = Math.max(start - delta, -1);',
  },
]

export function mendLibraries(): Plugin {
  return {
    name: 'mend-libraries',
    enforce: 'pre',
    transform(code, id) {
      const [path, part = ''] = id.split('?')
      const mends = MENDS.filter(({ file }) => path.endsWith(file))
      // The parts of a component are taken from the whole, which is mended by then.
      if (!mends.length || part.startsWith('vue'))
        return
      const misfit = mends.find(({ faulty }) => !code.includes(faulty))
      if (misfit)
        throw new Error(`${misfit.file} no longer has the place that is mended here: ${misfit.faulty}`)
      return { code: mends.reduce((mended, { faulty, sound }) => mended.replace(faulty, () => sound), code), map: null }
    },
  }
}
