import type { Component } from 'vue'
import { shallowReactive } from 'vue'

/** Blocks of the home tab that belong to other areas, which add them when the app starts. */
export const homeBlocks = shallowReactive<{
  /** Loan products; shown for tenants that may use them. Takes no props. */
  loan?: Component
}>({})
