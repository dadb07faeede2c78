export type Place = UniApp.ChooseLocationSuccess

/** Opens another app by its link; tells when the phone has no such app. */
export function openApp(link: string, onMissing: () => void): void {
  // #ifdef APP-PLUS
  plus.runtime.openURL(link, onMissing)
  // #endif
  // #ifdef H5
  onMissing()
  // #endif
}

/** Lets the user pick a place on a map. Rejects when he cancels. */
export async function choosePlace(around: { latitude: number, longitude: number, keyword?: string }): Promise<Place> {
  return uni.chooseLocation(around as UniApp.ChooseLocationOptions)
}
