/** A line of text that goes by itself and holds nothing up. */
export function toast(title = ''): void {
  uni.showToast({ title, icon: 'none' })
}
