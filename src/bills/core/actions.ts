import type { IconName } from '@/components/public/pub-icon/names'
import { escapeHtml } from '@/common/utils/html'

export interface BillState {
  key: string
  /** `billState` of a bill. */
  code: number
  name: string
  color: string
  bgColor: string
  borderColor: string
}

/** The fields of a stored bill that tell how far it has come. */
export interface Standing {
  billState?: number
  verifyState?: number
  /** Of an order: above 0 once it is completed. */
  overStatus?: number
  /** Of a transfer: where its goods are. */
  dispatchState?: number
}

/** An action that the back end knows, and what the app makes of it. */
export interface TradeActionKind {
  key: string
  /** Sent as `tradeActionKind`, and listed among what the user may do with a bill. */
  code: number
  /** Also the beginning of "…中" and "…成功". */
  name: string
  /** The end of its path behind the base address of the bill's kind. */
  subUrl: string
  /** On its button. */
  text: string
  icon?: IconName
  /** What the user is asked first, unless the type of the bill has words of its own. */
  asks?: (bill: { billNo?: string }) => string
  /** Whether a stored bill shows that it was done: that is looked up when the answer is lost. */
  isDone?: (bill: Standing) => boolean
}

function keyed<Entry extends object, Key extends string>(table: Record<Key, Entry>) {
  const entries = Object.entries<Entry>(table).map(([key, entry]) => [key, { key, ...entry }])
  return Object.freeze(Object.fromEntries(entries)) as Readonly<Record<Key, Entry & { key: string }>>
}

const framed = (code: number, name: string, color: string) => ({ code, name, color, bgColor: 'transparent', borderColor: color })
const filled = (code: number, name: string, bgColor: string) => ({ code, name, color: '#FFF', bgColor, borderColor: bgColor })

export const STATES = keyed({
  SAVED: framed(0, '已保存', '#1A8BFF'),
  IN_AUDIT: framed(1, '审批中', '#FAAD14'),
  AUDITED: framed(2, '已审批', '#1ABEC4'),
  VALID: framed(3, '已生效', '#52C41A'),
  WRITEOFF: filled(4, '已红冲', '#1A8BFF'),
  WOBILL: filled(5, '红冲单', '#FF3B3B'),
  CHECKED: framed(6, '已审核', '#1ABEC4'),
  DISCONTINUE: filled(7, '已终止', '#B8B8B8'),
  COMPARE: framed(9, '已比对', '#FF2F74'),
  INVALID: filled(10, '已作废', '#B8B8B8'),
  DRAFT: filled(11, '草稿', '#B8B8B8'),
  GEN_GAIN_LOSS: framed(14, '已生成盈亏', '#FAAD14'),
  GAIN_LOSS_VALID: framed(15, '盈亏已生效', '#52C41A'),
  WAIT_PICKING: filled(17, '待拣货', '#B8B8B8'),
  PICKING: framed(18, '拣货中', '#1A8BFF'),
  PICKED: framed(19, '已拣货', '#52C41A'),
  WAIT_DEPARTURE: framed(20, '待出车', '#1A8BFF'),
  DEPARTURED: framed(21, '已出车', '#1ABEC4'),
  DELIVERYED: framed(22, '已配送', '#52C41A'),
})

export const codesOf = (...entries: { code: number }[]): number[] => entries.map(({ code }) => code)

/** Of a bill that has taken effect, whether or not it was reversed afterwards. */
export const SETTLED_STATES = codesOf(STATES.VALID, STATES.WRITEOFF, STATES.WOBILL)

/** Of a bill with which nothing more happens: reversed, a reversal, or void. */
export const ENDED_STATES = codesOf(STATES.WRITEOFF, STATES.WOBILL, STATES.INVALID)

const is = ({ code }: { code: number }) => ({ billState }: Standing) => Number(billState) === code
const isNot = (state: { code: number }) => (bill: Standing) => !is(state)(bill)

/** `dispatchState` of a transfer. */
export const DISPATCH_STATES = { TO_BE_SENT: 10, SENT: 20, RECEIVED: 30 } as const

const isSent = ({ dispatchState }: Standing) => Number(dispatchState) >= DISPATCH_STATES.SENT
const isReceived = ({ dispatchState }: Standing) => Number(dispatchState) === DISPATCH_STATES.RECEIVED

function action(code: number, name: string, subUrl = '', looks: Partial<Omit<TradeActionKind, 'key' | 'code' | 'name' | 'subUrl'>> = {}): Omit<TradeActionKind, 'key'> {
  return { code, name, subUrl, text: name, ...looks }
}

export const ACTIONS = keyed({
  NEW: action(10, '新增', '/create', { icon: 'add' }),
  NEW_COPY: action(13, '复制新增', '/copy', { text: '复制', icon: 'copy' }),
  BILL_DETAIL: action(91, '单据详情'),
  UPDATE: action(20, '保存', '/save', { icon: 'save' }),
  BTC_PUT: action(33, '暂存单据', '/cache/save', { text: '暂存', icon: 'save' }),
  BTC_DETAIL: action(34, '暂存单据列表获取', '/cache/list', { text: '调入', icon: 'callin' }),
  CANCEL: action(35, '作废', '/cancel', { icon: 'discard', asks: ({ billNo }) => `确定作废${escapeHtml(billNo)}吗？`, isDone: is(STATES.INVALID) }),
  BTC_LIST: action(37, '暂存单据单笔获取', '/cache/getbycachekey'),
  BTC_REMOVE: action(38, '暂存单据单笔删除', '/cache/delete/bycachekey'),
  BTC_CLEAR: action(39, '账暂存单据清空', '/cache/clean'),
  QUERY: action(40, '明细查询', '/detail/byid'),
  LIST_QUERY: action(41, '列表查询', '/list/page'),
  ACTIVE: action(42, '生效', '/active', { icon: 'effect', isDone: is(STATES.VALID) }),
  INACTIVE: action(44, '取消生效', '/inactive', { icon: 'effect-cancel', asks: () => '将对单据进行取消生效操作，请确认是否继续？', isDone: isNot(STATES.VALID) }),
  RED: action(46, '红冲', '/red', { icon: 'exchange', asks: () => '红冲操作将生成一个与原单对冲的红单，该操作不可逆，请确认是否继续？', isDone: is(STATES.WRITEOFF) }),
  APPROVAL: action(50, '审核', '/approve', { icon: 'approval', isDone: is(STATES.CHECKED) }),
  DEAPPROVAL: action(52, '取消审核', '/unapprove', { icon: 'approval-cancel', isDone: isNot(STATES.CHECKED) }),
  APPROVAL_COMMIT: action(49, '提交审批', '/save'),
  APPROVAL_EXAMINE: action(89, '审批', '/save'),
  APPROVAL_CANCEL: action(54, '审批撤回', '/recall'),
  IMPORT: action(60, '导入', '/import'),
  DOWNLOAD: action(61, '下载'),
  EXPORT: action(61, '导出', '/export'),
  PRINT: action(65, '打印', '/print/data'),
  TASK_QUERY: action(1000, '任务状态查询', '/process/query'),
  SEND_OUT: action(75, '发货', '/send', { icon: 'navigate', isDone: isSent }),
  TAKE_OVER: action(76, '收货', '/receive', { icon: 'effect', isDone: isReceived }),
  SEND_AND_TAKE: action(77, '发货并收货', '/sendAndReceive', { icon: 'effect', isDone: isReceived }),
  STOCK_OUT: action(78, '出库', '/stock/out'),
  STOCK_IN: action(79, '入库', '/stock/entry'),
  STOCK_OUT_IN: action(80, '出库并入库', '/stock/outAndEntry'),
  PROFITLOSS_COMPARE: action(85, '盈亏比对', '', { isDone: is(STATES.COMPARE) }),
  CANCEL_COMPARE: action(81, '取消比对', '/rescind/compare', { isDone: is(STATES.SAVED) }),
  VIEW_COMPARE: action(88, '查看比对', '', { icon: 'compare-view' }),
  PROFITLOSS_CANCEL: action(86, '取消盈亏', '', { isDone: is(STATES.COMPARE) }),
  PROFITLOSS_VIEW: action(87, '查看盈亏', '', { icon: 'profit-loss-view' }),
  PROFITLOSS_CREATE: action(92, '生成盈亏'),
  PROFITLOSS_INACTIVE: action(101, '盈亏单取消生效', '', { isDone: is(STATES.GEN_GAIN_LOSS) }),
  ADJDISCONTINUEUST: action(82, '终止', '/termination'),
  ADJUST: action(83, '调整'),
  APPROVAL_LIST: action(84, '审批过程'),
  ACCOUNTING_DETAIL: action(90, '记账详情', '/query/accounting/byid'),
  FEE_ACTIVE: action(94, '结算生效', '/active', { text: '生效', icon: 'effect', isDone: is(STATES.VALID) }),
  CANCEL_STOCK_OUT: action(98, '取消出库', '/cancel/stock/out'),
  CANCEL_SEND_OUT_BATCH: action(97, '取消发货', '/cancel/send', { icon: 'delivery-cancel', isDone: bill => !isSent(bill) }),
  QUERY_STOCK: action(256, '商品实时库存查询', '/goods/stock/query'),
  PRINT_TIMES: action(257, '打印次数', '/print/times/add'),
  UPDATE_SETTLE: action(102, '修改结算', '', { text: '保存结算', icon: 'settle-save' }),
  OVER: action(103, '手动完结', '/over', { icon: 'save', isDone: ({ overStatus }) => Number(overStatus) > 0 }),
  IMPORT_SALE_PLACING: action(105, '订货会'),
  GOODS_CHANGE: action(109, '变更商品', '/change/goods'),
  ANTI_OVER: action(108, '取消完结', '/not/over', { icon: 'save', isDone: ({ overStatus }) => !Number(overStatus) }),
  TO_PURCHASE: action(110, '转采购单'),
  TO_SALE: action(111, '转销售单'),
  IMPORT_PURCHASE_ORDER: action(106, '采购订单调入'),
  IMPORT_PURCHASE: action(112, '采购单调入'),
  IMPORT_SALE_ORDER: action(107, '销售订单调入'),
  IMPORT_SALE: action(113, '销售单调入'),
  SHARE_CUSTOM: action(999, '成本分摊', '/cost/share'),
  SALE_EXHIBIT: action(120, '定期陈列'),
  MKT_ACTIVITY: action(121, '市场活动'),
  CONFIRM_TAKE_OVER: action(118, '确认收货'),
  DEPARTURE: action(122, '出车', '/departure'),
  CANCEL_DEPARTURE: action(123, '取消出车', '/undeparture'),
  DELIVERY: action(124, '配送完成', '/finish'),
  CANCEL_DELIVERY: action(125, '取消配送', '/unfinish'),
  ASSIGN_PICKING_TASK: action(114, '分派拣货任务'),
  PICKING_FINISH: action(115, '拣货完成'),
  CANCEL_PICKING: action(116, '取消拣货', '/reg/cancel'),
  PICKING_COMPLETION: action(117, '拣货完成情况'),
  PICKING_TASK_VIEW: action(126, '查看拣货任务'),
  VERIFY_BILL: action(55, '对单', '/verify', { text: '对单确认', icon: 'profit-loss-compare', isDone: ({ verifyState }) => Number(verifyState) === 1 }),
  UNVERIFY_BILL: action(56, '取消对单', '/unverify', { icon: 'compare-cancel', isDone: ({ verifyState }) => Number(verifyState) !== 1 }),
})

/** Each does several steps at once. The back end grants them like actions, but doesn't take their codes as `tradeActionKind`. */
export const QUICK_ACTIONS = keyed({
  QUICK_ACTIVE: action(128, '一键生效', '/quick/active', { icon: 'effect', isDone: is(STATES.GAIN_LOSS_VALID) }),
  SINGLE_QUICK_ACTIVE: action(128, '一键生效', '/quick/active/byid', { icon: 'effect', isDone: is(STATES.GAIN_LOSS_VALID) }),
  QUICK_INACTIVE: action(129, '一键撤销', '/quick/cancel', { icon: 'effect-cancel', isDone: is(STATES.SAVED) }),
})

/** Of two entries with one code the later counts. */
function byCode<Entry extends { code: number }>(table: Readonly<Record<string, Entry>>) {
  const entries = new Map(Object.values(table).map(entry => [entry.code, entry]))
  return (code: number) => entries.get(code)
}

export const getActionByCode: (code: number) => TradeActionKind | undefined = byCode({ ...ACTIONS, ...QUICK_ACTIONS })

export const getStateByCode: (code: number) => BillState | undefined = byCode(STATES)
