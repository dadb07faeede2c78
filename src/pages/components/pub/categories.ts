/** Goods categories for the tree: one is disabled, two have the same name. */
export const categories = [
  {
    id: 1000,
    name: '一级分类01',
    children: [
      {
        id: 1001,
        name: '二级分类01',
        children: [
          {
            id: 1002,
            name: '三级分类001',
            children: [
              { id: 1003, name: '四级分类01', disabled: true, children: [] },
              { id: 1004, name: '四级分类02', children: [] },
              { id: 2004, name: '四级分类03', children: [] },
              { id: 2005, name: '四级分类04', children: [] },
            ],
          },
          {
            id: 1005,
            name: '三级分类02',
            children: [
              { id: 1006, name: '四级分类01', children: [] },
              { id: 1007, name: '四级分类02', children: [] },
            ],
          },
        ],
      },
      {
        id: 1008,
        name: '二级分类02',
        children: [{ id: 1009, name: '三级分类01', children: [{ id: 1010, name: '四级分类01', children: [] }] }],
      },
    ],
  },
  {
    id: 1011,
    name: '一级分类02',
    children: [
      {
        id: 1012,
        name: '二级分类01',
        children: [{ id: 1013, name: '三级分类01', children: [{ id: 1014, name: '四级分类01', children: [] }] }],
      },
      {
        id: 1015,
        name: '二级分类01',
        children: [{ id: 1016, name: '三级分类01', children: [{ id: 1017, name: '四级分类01', children: [] }] }],
      },
    ],
  },
]

export const added = [
  { id: 10000, name: '二级分类03', children: [{ id: 10002, name: 'xxx' }] },
  { id: 10001, name: '二级分类04' },
]

export const renamed = [
  { id: 2004, name: '[new]四级分类03' },
  { id: 2005, name: '[new]四级分类04' },
]
