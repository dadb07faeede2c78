import { defineStore } from 'pinia'
import { storage } from '@/common/utils/storage'

const SIZES = {
  default: { fontSizeMini: 12, fontSizeSmall: 14, fontSizeDefault: 16, fontSizeLarge: 18 },
  large: { fontSizeMini: 14, fontSizeSmall: 16, fontSizeDefault: 18, fontSizeLarge: 19 },
}

/** The look that every page takes over; the font size is a setting of the device. */
export const useThemeStore = defineStore('theme', {
  state: () => ({
    margin: 12,
    fontColor: '#182948',
    themeColor: '#1A8BFF',
    borderColor: '#DEE4ED',
    fontWeight: 600,
    ...SIZES.default,
  }),
  actions: {
    setAppFontSize() {
      const large = storage.get<string>('appFontSize', false, false) === 'large'
      this.$patch(large ? SIZES.large : SIZES.default)
    },
  },
})
