import type { Member } from '../../../system/world'
import dayjs from 'dayjs'
import { belongingTo, idOf, sampleNumber, sampleOf } from '../../../kit/make'
import { containedIn, equalTo, Records } from '../../../kit/records'

export interface Notice {
  id: string
  title: string
  msgTypeName: string
  publishTime: string
  msgContent: string
  /** 0 unread, 1 read. */
  readStatus: 0 | 1
  readonly readStatusChs: string
}

const brands = ['清泉矿泉水', '金穗大米', '晨露牛奶', '山茶花籽油', '脆脆薯片', '老灶酱油', '蜜语果汁']

type Draft = Pick<Notice, 'title' | 'msgTypeName' | 'msgContent'>

/** The newest ones, written out: formatted text, a picture, a table, marks that look like tags, and pasted scripts. */
const written: Draft[] = [
  {
    title: '本周六仓库盘点，下午停止发货',
    msgTypeName: '公司公告',
    msgContent: '<p>各位同事：</p><p>本周六（<strong>14:00–18:00</strong>）主仓库全盘，期间<span style="color:#FF4D4F">停止出入库</span>。急单请在 12:00 前提交。</p><p>仓储部</p>',
  },
  {
    title: '夏季饮料陈列标准更新',
    msgTypeName: '销售通知',
    msgContent: '<p>请按示意图检查门店陈列，拜访时拍照上传：</p><p><img src="/media/pictures/shelf.svg" alt="陈列示意图"></p><p>不合格门店请在当天整改。</p>',
  },
  {
    title: '新的提成规则',
    msgTypeName: '公司公告',
    msgContent: '<p>自本月起按毛利计提：</p><table border="1"><tr><th>月毛利（元）</th><th>比例</th></tr><tr><td>&lt; 10000</td><td>3%</td></tr><tr><td>10000 – 30000</td><td>5%</td></tr><tr><td>&gt; 30000</td><td>8%</td></tr></table>',
  },
  {
    title: '库存<0 的商品请先核对再开单',
    msgTypeName: '系统通知',
    msgContent: '主仓库有 6 个商品账面库存 &lt; 0，请仓管员今天核对。',
  },
  {
    title: '供应商转来的活动说明',
    msgTypeName: '销售通知',
    msgContent: '<div onclick="alert(1)"><script>alert(1)</script><p>从网页粘贴的内容：满 <b>10</b> 件送 1 件。</p><img src="/media/pictures/none" onerror="alert(1)"></div>',
  },
]

function routine(index: number): Draft {
  const brand = sampleOf(brands, 'notice', index)
  const percent = sampleNumber(3, 12, 'notice', 'percent', index)
  return sampleOf<Draft>([
    { title: `${brand}调价通知`, msgTypeName: '价格通知', msgContent: `<p>${brand}出厂价上调 ${percent}%，新价格自下周一起执行，请提前告知客户。</p>` },
    { title: `${brand}到货提醒`, msgTypeName: '仓库通知', msgContent: `${brand}已到货 ${percent * 40} 箱，可正常开单。` },
    { title: `${brand}促销活动`, msgTypeName: '销售通知', msgContent: `<p>活动期间${brand}满 ${percent * 5} 箱送 1 箱。</p><p>赠品随单配送。</p>` },
  ], 'notice', 'kind', index)
}

const COUNT = 45

/** Notices come to each user, who reads and deletes his own. */
export const noticesOf = belongingTo(({ user, tenant }: Member) => {
  const yesterday = dayjs().startOf('day').subtract(6, 'hour')
  const notices = Array.from({ length: COUNT }, (_, index): Notice => ({
    ...(written[index] ?? routine(index)),
    id: idOf('notice', tenant.name, user.phone, index),
    publishTime: yesterday.subtract(index * 2, 'day').subtract(sampleNumber(0, 90, 'notice', 'minute', index), 'minute').format('YYYY-MM-DD HH:mm:ss'),
    readStatus: index < written.length || index % 7 === 0 ? 0 : 1,
    get readStatusChs() {
      return this.readStatus ? '已读' : '未读'
    },
  }))
  return new Records(notices, { filters: { title: containedIn('title'), readStatus: equalTo('readStatus') } })
})
