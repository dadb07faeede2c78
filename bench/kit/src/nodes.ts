/** 5,000 nodes: 100 branches with 49 leaves each. */
export const nodes = Array.from({ length: 100 }, (_, branch) => ({
  id: branch * 50,
  name: `分类${branch}`,
  children: Array.from({ length: 49 }, (_, leaf) => ({ id: branch * 50 + leaf + 1, name: `分类${branch}-${leaf}`, children: [] })),
}))
