import { onPageScroll } from '@dcloudio/uni-app'
import { getCurrentInstance, ref } from 'vue'

const TAB_BAR = 48
/** In px. When no more than this is seen of a card, the tab of the next one is marked. */
const REST = 12

/** Tabs that lead to the cards of a long page and follow its scrolling. */
export function useSectionTabs(selector: string) {
  const current = ref(0)
  const instance = getCurrentInstance()

  /** Measured each time: the cards grow and shrink with what is chosen in them. */
  function measure() {
    return new Promise<[UniApp.NodeInfo[], UniApp.NodeInfo]>(resolve => uni.createSelectorQuery()
      .in(instance?.proxy)
      .selectAll(selector)
      .boundingClientRect()
      .selectViewport()
      .scrollOffset(() => {})
      .exec(resolve))
  }

  async function goTo(index: number) {
    const [cards, { scrollTop = 0 }] = await measure()
    current.value = index
    uni.pageScrollTo({ scrollTop: scrollTop + (cards[index]?.top ?? 0) - TAB_BAR, duration: 100 })
  }

  onPageScroll(async () => {
    const [cards] = await measure()
    const reached = cards.findIndex(({ bottom = 0 }) => bottom > TAB_BAR + REST)
    if (reached >= 0)
      current.value = reached
  })

  return { current, goTo }
}
