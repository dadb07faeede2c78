import { getBusiSetup } from '@/common/utils/auth'

/** Whether customers can pay online: it is switched on, and the money has somewhere to go. */
export function takesOnlinePayment(): boolean {
  const { isOpenOnlinePayment, isExistAliPayFundAccount, isExistWeChatFundAccount } = getBusiSetup() ?? {}
  return Boolean(isOpenOnlinePayment && (isExistAliPayFundAccount || isExistWeChatFundAccount))
}
