import type { Bill } from '@/api/bill'
import type { Write } from '@/composables/write'
import dayjs from 'dayjs'
import { maxBy } from 'es-toolkit'
import { cacheGetbycachekey, cacheSave, getCacheList } from '@/api/billDraft'
import { isAsSent } from '@/common/utils/content'

/** Parks a bill on the server. Sent twice, it would be parked twice: so `landed` first checks whether the newest parked bill is this one. */
export function parkingOf(baseUrl: string, bill: Partial<Bill>): Pick<Write<unknown>, 'send' | 'landed'> {
  return {
    send: () => cacheSave(baseUrl, bill),
    async landed() {
      const newest = maxBy(await getCacheList(baseUrl) ?? [], ({ createTime }) => dayjs(createTime).valueOf())
      const parked = newest && await cacheGetbycachekey(baseUrl, { cacheKey: newest.cacheKey })
      return parked && isAsSent(parked, bill) ? parked : undefined
    },
  }
}
