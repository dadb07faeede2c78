import type { Trade } from '../trade/types'
import type { GoodsLine, LineSettings } from './editing'
import type { LineSetup } from './lineSetup'
import { computed, proxyRefs, ref } from 'vue'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { useOpenedLine } from './useOpenedLine'

export interface LineViewing {
  settings: LineSettings
  /** Where the user's settings for the editor show other fields on this page. */
  shows?: (setup: LineSetup) => Partial<LineSetup>
  /** How much is allowed by the document that the line was taken from, as text. */
  limit?: (line: GoodsLine, dataSourceId: string) => Promise<string>
}

/** A goods line of a saved bill, to be read. */
export function useLineView(trade: Trade, viewing: LineViewing) {
  const { back } = useWayOut()
  const { goods, take, openHistory, ...opened } = useOpenedLine(trade, viewing.settings)

  const limit = ref('')

  onLoad(async ({ dataSourceId = '' }) => {
    if (!take())
      return
    try {
      limit.value = await viewing.limit?.(goods.value!, dataSourceId) ?? ''
    }
    catch (failure) {
      // The request layer has shown the failure.
      console.warn('limit of the line', failure)
    }
  })

  const setup = computed(() => ({ ...opened.setup.value, ...viewing.shows?.(opened.setup.value) }))

  return proxyRefs({ trade, goods, limit, ...opened, setup, openHistory: () => openHistory(), back })
}

export type LineView = ReturnType<typeof useLineView>
