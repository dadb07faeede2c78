/** Shows a line of text that disappears by itself. The user can go on working meanwhile. */
export function toast(title = ''): void {
  uni.showToast({ title, icon: 'none' })
}
