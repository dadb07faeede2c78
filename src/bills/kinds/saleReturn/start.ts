import { startOf } from '../selling/start'
import { saleReturn } from './trade'

export const RETURN_CUSTOMER_PROMPT = '更换客户，所选商品价格及折扣将会重新取值且结算信息会清空，是否确定要更换客户？'

export const returnStart = startOf(saleReturn, { prompt: RETURN_CUSTOMER_PROMPT })
