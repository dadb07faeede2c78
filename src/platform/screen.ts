export function lockPortrait(): void {
  // #ifdef APP-PLUS
  plus.screen.lockOrientation('portrait-primary')
  // #endif
}

/** A sound that nobody waits for: a browser refuses it before the first tap. */
export function playSound(src: string): void {
  const player = uni.createInnerAudioContext()
  player.onError(() => player.destroy())
  player.onEnded(() => player.destroy())
  player.autoplay = true
  player.src = src
}
