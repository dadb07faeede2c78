import { isIOS } from './system'

export function lockPortrait(): void {
  // #ifdef APP-PLUS
  plus.screen.lockOrientation('portrait-primary')
  // #endif
}

/** An iPhone's browser zooms in on a field with small letters, and stays there. Two fingers zoom all the same. */
export function holdScale(): void {
  // #ifdef H5
  if (isIOS())
    document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'
  // #endif
}

/** A sound that nobody waits for: a browser refuses it before the first tap. */
export function playSound(src: string): void {
  const player = uni.createInnerAudioContext()
  player.onError(() => player.destroy())
  player.onEnded(() => player.destroy())
  // Else an iPhone stops the user's music for it, and plays it though it is muted. The platform's types leave it out.
  Object.assign(player, { sessionCategory: 'ambient' })
  player.autoplay = true
  player.src = src
}
