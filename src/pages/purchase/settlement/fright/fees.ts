import type { Bill, FeeLine, Num } from '@/api/bill'
import type { Named } from '@/bills/settlement/types'
import { figure } from '@/bills/lines/calculation'
import { sumInCents } from '@/bills/lines/sum'
import { isBlank } from '@/bills/settlement/rules/amounts'
import { calc } from '@/common/utils/calc'

// A purchase has two costs besides its goods. Of each, a part is paid from an account at once, and the rest is owed to dealing units.

export const FEES_PAGE = '/pages/purchase/settlement/fright/index'

export const FREIGHT = { name: '运费', field: 'freight', assistType: 0 } as const
export const UNLOADING = { name: '下车费', field: 'unloadGoodsCost', assistType: 1 } as const
export const FEES = [FREIGHT, UNLOADING]

type Fee = typeof FEES[number]

/** A dealing unit, and what is owed to it. */
export interface Share extends Named {
  amount: Num
  remarks: string
}

/** How one fee is settled, as it is entered. */
export interface FeeForm {
  fee: Fee
  payable: Num
  paid: Num
  account?: Named
  /** To whom the rest is owed; only unloading can have several units. A single one without an amount gets all of it. */
  units: Share[]
}

export function emptyShare(unit: Named = { id: '', name: '' }): Share {
  return { id: unit.id, name: unit.name, amount: '', remarks: '' }
}

export const totalOf = (shares: Share[]) => sumInCents(shares.map(({ amount }) => amount))

/** The filled-in rows of a split. A single unit that has the whole rest is kept without an amount, so that it follows when the rest changes. */
export function sharesIn(rows: Share[], pending: number): Share[] {
  const shares = rows.filter(({ id, amount }) => id || figure(amount))
  return shares.length === 1 && totalOf(shares) === pending ? shares.map(share => ({ ...share, amount: '' })) : shares
}

export function pendingOf({ payable, paid }: FeeForm): number {
  return calc(figure(payable)).minus(figure(paid)).to2()
}

function linesOf({ billAssist }: Pick<Bill, 'billAssist'>, { assistType }: Fee, isOwed: boolean): FeeLine[] {
  return (billAssist ?? []).filter(line => Number(line.assistType) === assistType && Boolean(line.isOweMoney) === isOwed)
}

/** How much of a fee is owed on a saved bill; negative on the reversal of a purchase. */
export const owedOn = (bill: Pick<Bill, 'billAssist'>, fee: Fee) => sumInCents(linesOf(bill, fee, true).map(({ amount }) => amount))

export function formOf(bill: Pick<Bill, 'freight' | 'unloadGoodsCost' | 'billAssist'>, fee: Fee): FeeForm {
  const [paid] = linesOf(bill, fee, false)
  const owed = linesOf(bill, fee, true)
  return {
    fee,
    payable: bill[fee.field] || '',
    paid: paid?.amount ?? '',
    account: paid && { id: paid.fundAccountId ?? '', name: paid.fundAccountName ?? '' },
    units: owed.map(({ otherCompanyId = '', otherCompanyName = '', amount = '', remarks = '' }) =>
      ({ id: otherCompanyId, name: otherCompanyName, amount: owed.length > 1 ? amount : '', remarks })),
  }
}

/** Units that were chosen count only while something is owed. */
function sharesOf(form: FeeForm): Share[] {
  const pending = pendingOf(form)
  if (pending <= 0)
    return []
  return form.units.length === 1 ? form.units.map(unit => ({ ...unit, amount: figure(unit.amount) || pending })) : form.units
}

/** Why a fee can't be saved like this, as the user reads it; empty when it can. */
function objectionTo(form: FeeForm): string {
  const { fee: { name }, paid, account, units } = form
  const pending = pendingOf(form)
  if (pending > 0 && (!units.length || units.some(({ id }) => !id)))
    return `请选择${name}往来单位`
  if (account && isBlank(paid))
    return `请输入${name}结算金额`
  if (account && !figure(paid))
    return `${name}结算金额不能为0`
  if (figure(paid) && !account)
    return `请选择${name}结算资金账户`
  if (pending < 0)
    return `${name}挂载金额不能为负数`
  return totalOf(sharesOf(form)) === pending ? '' : '多往来挂账金额之和≠下车费，请确认！'
}

function owedLines(form: FeeForm): FeeLine[] {
  return sharesOf(form).map(({ id, amount, remarks }) => ({
    assistType: form.fee.assistType,
    isOweMoney: true,
    amount: calc(figure(amount)).to2(),
    otherCompanyId: id,
    ...form.fee.field === UNLOADING.field && { remarks },
  }))
}

function paidLines({ fee: { assistType }, paid, account }: FeeForm): FeeLine[] {
  return account ? [{ assistType, isOweMoney: false, amount: calc(figure(paid)).to2(), fundAccountId: account.id, fundAccountName: account.name }] : []
}

/** What the forms make of the bill, unless there is an objection. A fee without an amount gives no lines, whatever was chosen for it. */
export function settleFees(forms: FeeForm[]): { objection?: string, fields: Partial<Bill> } {
  const due = forms.filter(({ payable }) => figure(payable))
  return {
    objection: due.map(objectionTo).find(Boolean),
    fields: {
      ...Object.fromEntries(forms.map(({ fee, payable }) => [fee.field, figure(payable)])),
      billAssist: [...due.flatMap(owedLines), ...due.flatMap(paidLines)],
    },
  }
}

function shareObjection({ id, amount }: Share, place: number): string {
  const unit = `往来单位${place + 1}`
  if (!id)
    return figure(amount) ? `请选择${unit}的往来单位` : ''
  if (isBlank(amount))
    return `请输入${unit}的挂账金额`
  return figure(amount) ? '' : `${unit}的挂账金额不能为0`
}

/** Why what is owed for unloading can't be split like this. Rows without unit and amount don't count. */
export function splitObjection(shares: Share[], pending: number): string {
  return shares.map(shareObjection).find(Boolean) ?? (totalOf(shares) === pending ? '' : '往来单位挂账金额之和不等于下车费挂载金额')
}
