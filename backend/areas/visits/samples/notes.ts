import type { CustomerName } from '../../../master/customers'
import type { Tenant } from '../../../system/tenants'
import type { StoredNote } from '../model'
import dayjs from 'dayjs'
import { idOf } from '../../../kit/make'
import { customerNamed, customersOf } from '../../../master/customers'
import { sampleUserId } from '../../../master/staff'
import { TIME } from '../times'

interface Sample extends Partial<Pick<StoredNote, 'shorthandType' | 'title' | 'isDone' | 'fileIds'>> {
  remarks: string
  by?: string
  /** Colleagues, and whether each has finished it. */
  at?: Record<string, boolean>
  about?: CustomerName[]
}

const NOTABLE: Sample[] = [
  { remarks: '周五前把冰柜的陈列协议带过去', about: ['好邻居便利店'] },
  { remarks: '月底前收回货款，顺便看看临期的牛奶', at: { 李晓明: false, 周强: false, 吴桂兰: false }, about: ['好邻居便利店', '阳光超市', '学府食堂'] },
  { remarks: '老板想要进店费，请您定一下', by: '李晓明', at: { 王建国: false }, about: ['阳光超市'] },
  { remarks: '补两箱矿泉水的赠品', at: { 李晓明: true, 周强: false } },
  {
    shorthandType: '20',
    title: '新品陈列标准',
    remarks: '从下周起，所有 A 类门店按图陈列：第一层饮料，第二层零食，第三层粮油调味。每次拜访请拍照上传，月底按照片核发陈列费用。',
    at: { 李晓明: false, 周强: false, 冯雪: false },
    fileIds: [idOf('picture', 'shelf')],
  },
  { remarks: '退换破损的两箱啤酒', about: ['江边烧烤'], isDone: true },
  { remarks: '给货车做保养', isDone: true },
]

const COUNT = 35

export function sampleNotes(tenant: Tenant): StoredNote[] {
  const userIdOf = (name: string) => sampleUserId(tenant, name)
  const plain = customersOf(tenant).rows.slice(0, COUNT - NOTABLE.length).map(({ name }): Sample => ({ remarks: `问一下${name}的库存` }))

  return [...NOTABLE, ...plain].map(({ by = '王建国', at = {}, about = [], ...own }, index) => ({
    id: idOf('note', tenant.name, index),
    shorthandType: '10',
    title: '',
    isDone: false,
    fileIds: [],
    ...own,
    createBy: userIdOf(by),
    createName: by,
    createTime: dayjs().subtract(index * 7, 'hour').format(TIME),
    atUsers: Object.entries(at).map(([name, isDone]) => ({ userId: userIdOf(name), isDone })),
    atCustomerIds: about.map(name => customerNamed(tenant, name).id),
  }))
}
