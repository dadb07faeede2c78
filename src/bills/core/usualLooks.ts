/** The buttons that look and act the same on sales, orders and purchases. */
export const usualLooks = {
  copy: { text: '复制', icon: 'copy', actionKind: 13 },
  new: { text: '新增', icon: 'add', actionKind: 10 },
  save: { text: '保存', icon: 'save', actionKind: 20 },
  edit: { text: '修改', icon: 'edit', actionKind: 20 },
  active: { text: '生效', icon: 'effect', subUrl: '/active', actionKind: 42 },
  inactive: { text: '取消生效', icon: 'effect-cancel', subUrl: '/inactive', actionKind: 44 },
  cancel: { text: '作废', icon: 'discard', subUrl: '/cancel', actionKind: 35 },
}
