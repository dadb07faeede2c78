/** Each says what is wrong with a value that is there. */

export function validateName(text: string) {
  return text.length > 50 && '客户名称最多50个字符'
}

export function validateDiscountRate(text: string) {
  return !(/^\d+$/.test(text) && Number(text) <= 1000) && '请输入0~1000的整数'
}

export function validateDebtLimit(text: string) {
  return !(Number(text) >= 1 && Number(text) < 1e9 && text.length <= 15) && '欠款限额格式不正确'
}

export function ValidateAccountingPeriodDays(text: string) {
  return !/^\d+$/.test(text) && '请输入大于等于0的整数'
}

export function validateZipCode(text: string) {
  return !/^\d{6}$/.test(text) && '邮编格式不正确'
}

export function validateAreaSize(text: string) {
  return !/^\d+(?:\.\d*)?$/.test(text) && '面积格式不正确'
}
