const ROWS = 2000

const records = Array.from({ length: ROWS }, (_, id) => ({ id: String(id), name: `客户${id}`, code: `K${id}`, address: '解放中路128号' }))

/** The server's answer to a selector of many customers. */
export const customers = { success: true, result: { records, total: ROWS, pages: 1 } }

export const SELECTOR = `/pages/components/customer/index?params=${encodeURIComponent(JSON.stringify({ multiple: true }))}`
