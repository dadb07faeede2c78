import type { Plugin } from 'vite'

/** Places where a library touches an element that is gone. Browser tests notice when one no longer fits. */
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
]

export function mendLibraries(): Plugin {
  return {
    name: 'mend-libraries',
    enforce: 'pre',
    transform(code, id) {
      const mend = MENDS.find(({ file }) => id.split('?')[0].endsWith(file))
      if (mend && code.includes(mend.faulty))
        return { code: code.replace(mend.faulty, () => mend.sound), map: null }
    },
  }
}
