import { expect, it } from 'vitest'
import { resetChecks } from './reset'

const form = { phone: '13800000001', smsCode: '012345', sessionId: '7', password: 'abc12#' }
const checks = resetChecks(() => form.phone)

it.each([
  ['a1!b2@', ''],
  ['123456~', ''],
  ['`{}1|"', ''],
  ['', '请输入新密码'],
  ['12#45', '请确定新密码长度在6-18位之间'],
  ['123456789012345678#', '请确定新密码长度在6-18位之间'],
  ['abc123', '密码由6-18位的数字+字母+符号组成'],
  ['abcdef#', '密码由6-18位的数字+字母+符号组成'],
  ['abc 12#', '密码由6-18位的数字+字母+符号组成'],
  ['密码abc12#', '密码由6-18位的数字+字母+符号组成'],
])('judges the new password "%s"', (password, message) => {
  expect(checks.password?.({ ...form, password })).toBe(message)
})

it.each([
  [{ sessionId: '' }, '请先获取验证码'],
  [{ phone: '13800000002' }, '请重新获取验证码'],
  [{ smsCode: '' }, '请输入短信验证码'],
  [{ smsCode: '12345' }, '请输入6位验证码'],
  [{}, ''],
])('accepts a code only for the phone that it went to: %o', (change, message) => {
  expect(checks.smsCode?.({ ...form, ...change })).toBe(message)
})
