import type { PartyRecord, Trade } from './types'
import type { Bill } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { useMask } from '@/composables/useMask'
import { shallowRef } from 'vue'
import { getBusiSetup } from '@/common/utils/auth'
import { useCanTypeNumber } from '../header/useCanTypeNumber'
import { moveToWarehouse } from './warehouse'

/** Tells what an empty business time stands for. */
export function businessTimeHint(): string {
  return getBusiSetup()?.salingBusinessTimeType === 0 ? '为空则为单据保存时间' : '为空则为单据生效时间'
}

/** The header of a bill that is being filled in, on whichever page. */
export function useHeader<P extends PartyRecord>(
  trade: Trade<P>,
  bill: () => Bill,
  withMask: ReturnType<typeof useMask>['withMask'],
  agreed: (party: P) => void = () => {},
) {
  const canTypeNumber = useCanTypeNumber(trade.cat)

  const party = shallowRef<P>()
  const partyId = () => trade.party.of(bill()).id
  let preparing: Promise<void> | undefined
  let askedFor = ''

  async function loadParty(id: string) {
    const record = await trade.party.load(id)
    // The bill may have got another party in the meantime.
    if (partyId() !== id)
      return
    agreed(record)
    party.value = record
  }

  /** Loads the record of the bill's party once; again if that has failed, or the bill has another party now. */
  function prepare(): Promise<void> {
    if (partyId() !== askedFor)
      preparing = undefined
    askedFor = partyId()
    preparing ??= loadParty(askedFor).catch((failure) => {
      preparing = undefined
      throw failure
    })
    return preparing
  }

  /** Tells whether the goods come from another warehouse now. */
  async function setWarehouse([warehouse]: SelectorOption[]): Promise<boolean> {
    if (!warehouse || warehouse.id === bill().warehouseId)
      return false
    try {
      await withMask(() => moveToWarehouse(bill(), warehouse, trade), '加载中')
      return true
    }
    catch (failure) {
      // The request layer has shown the failure.
      console.warn('warehouse', failure)
      return false
    }
  }

  function change(fields: Partial<Bill>) {
    Object.assign(bill(), fields)
  }

  return { canTypeNumber, party, timeHint: businessTimeHint(), prepare, setWarehouse, change }
}
