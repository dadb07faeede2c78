import type { DeliveryLine } from '@/api/delivery'
import type { StateLook } from '@/bills/list/states'
import { STATES } from '@/bills/core/actions'
import { BILL_TYPE, DELIVERED, ON_THE_ROAD, WAITING } from '../constants'

const BLUE = 'var(--accent)'
const GREEN = 'var(--success)'
const GREY = 'var(--text-muted)'
const PURPLE = '#9254DE'
const RED = 'var(--danger)'
const YELLOW = 'var(--warning)'

const STATE_COLORS: Record<number, string | undefined> = {
  [STATES.SAVED.code]: BLUE,
  [STATES.INVALID.code]: GREY,
  [WAITING]: GREY,
  [ON_THE_ROAD]: BLUE,
  [DELIVERED]: GREEN,
}

export function deliveryLook(billState: number, text = ''): StateLook {
  return { text, color: STATE_COLORS[billState] ?? 'inherit', isFramed: billState === STATES.INVALID.code }
}

/** What has become of a bill at the door. */
export function lineLook({ isNotDelivered, hasSettlement, isReturn }: Pick<DeliveryLine, 'isNotDelivered' | 'hasSettlement' | 'isReturn'>): StateLook | undefined {
  if (isNotDelivered)
    return { text: '未送', color: PURPLE }
  if (hasSettlement)
    return { text: '已结', color: BLUE }
  return isReturn ? { text: '拒收', color: RED } : undefined
}

export const SALE_TAG: StateLook = { text: '销售单', color: YELLOW, isFramed: true }

/** By `billType`. A sale is the usual thing, and has none. */
export const KIND_TAGS: Record<number, StateLook | undefined> = {
  [BILL_TYPE.OLD_RECEIVABLE]: { text: '历史应收', color: GREEN, isFramed: true },
  [BILL_TYPE.RETURN]: { text: '销售退货', color: RED, isFramed: true },
}

const RETURN_COLORS = [['拒收', YELLOW], ['历史退货', RED], ['未送', GREY]]

/** Why goods have come back. */
export function returnLook(text?: string): StateLook | undefined {
  return text ? { text, color: RETURN_COLORS.find(([word]) => text.includes(word))?.[1] ?? 'inherit' } : undefined
}
