import type { FeeForm, Share } from './fees'
import type { Bill } from '@/api/bill'
import type { Road } from '@/bills/trade/roads'
import { onShow } from '@dcloudio/uni-app'
import { proxyRefs, reactive } from 'vue'
import { ACTIONS } from '@/bills/core/actions'
import { purchase, wholePurchase } from '@/bills/kinds/purchase/trade'
import { figure } from '@/bills/lines/calculation'
import { useRoads } from '@/bills/trade/roads'
import { goBack, levelsTo, navigateTo, redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useSelection } from '@/composables/selector/useSelection'
import { useUnsaved } from '@/composables/useUnsaved'
import { useWayOut } from '@/composables/useWayOut'
import { draftOf } from '@/store/drafts'
import { emptyShare, FEES, formOf, pendingOf, settleFees, sharesIn } from './fees'
import { FEE_KEYS, SPLIT_PAGE, UNIT_CHOICE } from './units'

const withFees: Road = {
  send: ({ bill, actionKind }, ignoreError) => purchase.api.save(wholePurchase(bill, purchase.amounts(bill).due), actionKind, ignoreError),
  after: ({ bill, from, leave }, { id = bill.id }) =>
    leave(() => redirectTo(`${purchase.names.pages.detail}?billId=${id}&isAdd=false&isNew=${from === 'add'}`)),
}

function refuse(title: string): false {
  toast(title)
  return false
}

/** Nothing is chosen for a fee before it has its amount. */
function hasAmount({ fee, payable }: FeeForm): boolean {
  return Boolean(figure(payable)) || refuse(`请输入${fee.name}应付金额`)
}

/** The page where freight and unloading are settled. It saves the whole purchase. */
export function useFees() {
  const { keys } = purchase.names
  const bill = storage.get<Bill>(keys.data)
  if (!bill) {
    useWayOut().giveUp('页面参数错误，未获取到单据信息')
    return undefined
  }

  const forms = reactive(FEES.map(fee => formOf(bill, fee)))
  const [, unloading] = forms
  const { leave, isLeft, isBusy, attempt, write } = useUnsaved(() => forms)

  // What was left over from another bill is no choice for this one.
  Object.values(FEE_KEYS).forEach(key => storage.remove(key))

  // Must stand before the selectors, so that it runs first: a unit that was chosen on a selector page then replaces the split.
  onShow(() => {
    const split = storage.get<Share[]>(FEE_KEYS.split)
    if (split)
      unloading.units = sharesIn(split, pendingOf(unloading))
    storage.remove(FEE_KEYS.split)
  })
  const selectors = forms.map(form => useSelection('otherDealingsUnits', FEE_KEYS[form.fee.field], units => form.units = units.map(unit => emptyShare(unit))))

  function chooseUnits(form: FeeForm) {
    if (!hasAmount(form))
      return
    const maySplit = form === unloading
    if (maySplit) {
      storage.set(FEE_KEYS.pending, pendingOf(form))
      storage.set(FEE_KEYS.split, form.units)
    }
    leave(() => form.units.length > 1
      ? navigateTo(SPLIT_PAGE)
      : selectors[forms.indexOf(form)]({ ...UNIT_CHOICE, list: form.units.filter(({ id }) => id), showMulti: maySplit }))
  }

  const send = useRoads({ attempt, write })

  async function save() {
    if (isBusy.value || isLeft())
      return
    const { objection, fields } = settleFees(forms)
    if (objection)
      return refuse(objection)
    const draft = draftOf(keys.add, bill!.id)

    /** Goes back to the page on which the bill was entered, which goes on with this new bill. */
    function goOn(begunAnew: Bill) {
      draft?.replace(begunAnew)
      leave(() => goBack(levelsTo(purchase.names.pages.add.slice(1)) || 1))
    }

    await send(withFees, {
      trade: purchase,
      bill: { ...bill!, ...fields },
      from: draft ? 'add' : 'edit',
      actionKind: ACTIONS.UPDATE.code,
      leave,
      goOn: draft && goOn,
    })
  }

  return proxyRefs({ forms, hasAmount, chooseUnits, isBusy, save })
}
