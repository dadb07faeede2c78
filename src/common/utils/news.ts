/**
 * What the app tells whoever listens: any number of pages, or none. Each entry has the name of the news, and the
 * data that listeners get with it. What one page answers another goes through `useHandOver`.
 */
interface News {
  // The app and its pages
  'appShow': []
  'appHide': []
  'onPageShow': [page: { route?: string }]
  'onBackPress': [press?: { from: string }]
  /** What the user has answered to a message. */
  'onConfirm': []
  'onCancel': []
  'pageUnreachable': [failure: object]
  'loginEnded': [answer: { message?: string }]
  /** The scanner is open, or has closed again. */
  'scanBarLoaded': []
  /** A scanner has typed this code while the keyboard for numbers was up. */
  'digital-keyboard-scan': [code: string]
  /** The home tab has come to the front. */
  'homePageShow': []
  'pageHomeIndexReload': [reason: 'login' | 'tenant' | 'company']

  // Bills have changed
  [list: `event_${string}_list_refresh`]: []
  'infoGetData': []
  '_exe_list_refrsh': []
  '_exe_info_refrsh': []
  'inventory_profit_loss_refresh': []
  'inventory_check_action_back': []
  'dispatch_list_refresh': []
  'cancelPayment': []
  /** A batch of receipts has booked the bills with these ids. */
  'batchBooked': [billIds: string[]]
  /** The page with the chosen goods of a transfer has closed. */
  'dispatch_goods_submit_callback': []

  // Deliveries and picking
  'updateDeliveryAllData': []
  'infoUpdateDeliveryInfoData': []
  'payBillUpdateDeliveryInfoData': []
  'settlementUpdateDeliveryInfoData': []
  'updateDeliveryMyListData': []
  'pickingListRefresh': []
  'myPickingListRefresh': [showsWaiting?: boolean]

  // Visits
  'updateCustomerList': []
  'visit_plan_changed': []
  'updateShorthandList': []
  'updateVisitMarketSigning': []

  // Master records
  'goods_changed': []
  'chain_customer_changed': []
  'employeeInfoGetData': []
  'operatorInfoGetData': []
  'operatorInfoUpdate': []
  'shopUserListRefresh': []
  'cloudPrintersChanged': []

  // Reports
  'event_report_customerAccounting_collected': []
  /** With the code of the settings that were saved. */
  'refreshList': [code: string]
  'reportSaleCountColumnRerefsh': []
  'reportSaleCountDetailColumnRerefsh': []
  'dashboardConfigRerefsh': []
}

export type NewsName = keyof News
/** The names of news that can be told without data. */
export type PlainNews = { [Name in NewsName]: [] extends News[Name] ? Name : never }[NewsName]

export type Listener<Name extends NewsName> = (...news: News[Name]) => void

export function announce<Name extends NewsName>(name: Name, ...news: News[Name]): void {
  uni.$emit(name, ...news)
}

/** Returns a function that stops the listening. */
export function hear<Name extends NewsName>(name: Name, listener: Listener<Name>): () => void {
  const heard = listener as Parameters<typeof uni.$on>[1]
  uni.$on(name, heard)
  return () => uni.$off(name, heard)
}

/** Removes all listeners of this news, also those of other pages. */
export function dropListeners(name: NewsName): void {
  uni.$off(name)
}
