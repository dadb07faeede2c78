import type { Choosable } from '../selector/params'
import type { AnsweringPage } from '../useHandOver'
import type { Addition, Option } from './fields'
import type { Saved } from './useRecordForm'
import { goBack } from '@/common/utils/navigation'
import { giveAnswer } from '../useHandOver'

export const BRAND_DATA = 'goods_brand_data'
export const CATEGORY_DATA = 'goods_category_data'

/** Answers once the goods are saved. */
export const GOODS_FORM: AnsweringPage = { page: '/pages/good/addEdit/addEdit', event: 'editBack', isPrivate: true }

export const NEW_BRAND: Addition = { right: 'bsd:goods:brand:new', page: '/pages/components/brand/add?setBack=true', answerKey: BRAND_DATA }
export const NEW_CATEGORY: Addition = { right: 'bsd:goods:new', page: '/pages/components/category/add?setBack=true', answerKey: CATEGORY_DATA }

/** The event stands in the address too: only then does the form answer. */
export const NEW_EMPLOYEE: AnsweringPage<void, Choosable> & { event: string } = { page: '/pages/employee/edit/edit?goBack=BackToAddEmployee', event: 'BackToAddEmployee' }

/** What the page of an addition does once it has saved. It stays open unless a form waits for it. */
export function handBack(addition: Addition) {
  return ({ model, address, cheer, leave }: Omit<Saved<Option, unknown>, 'follow'>) => {
    giveAnswer(addition, { ...model })
    if (address.setBack === 'true')
      leave(() => goBack())
    else
      cheer()
  }
}
