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

/** Plays a sound if it can: a browser refuses to before the user's first tap. */
export function playSound(src: string): void {
  const player = uni.createInnerAudioContext()
  player.onError(() => player.destroy())
  player.onEnded(() => player.destroy())
  // Else an iPhone stops the user's music for the sound, and plays it even when the phone is muted. The platform's types lack this option.
  Object.assign(player, { sessionCategory: 'ambient' })
  player.autoplay = true
  player.src = src
}
