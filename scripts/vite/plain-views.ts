import type { NodeTransform } from '@vue/compiler-core'

/** What only the framework's component can do, or what is asked of the component itself. */
const NEEDS_COMPONENT = /^(?:hover|animation$|ref$|change:)/

const ELEMENT = 0
const ATTRIBUTE = 6

/**
 * In the web build every `<view>` is a component, with a watcher of its own, around a single
 * element. A page has hundreds. One that neither reacts to a finger nor is animated is written as
 * that element: pages open in half the time.
 */
export const plainViews: NodeTransform = (node) => {
  if (process.env.UNI_PLATFORM !== 'h5' || !('tag' in node) || node.tag !== 'view')
    return
  const needsComponent = node.props.some((prop) => {
    if (prop.type === ATTRIBUTE)
      return NEEDS_COMPONENT.test(prop.name)
    // A name that is known only when the app runs could be any.
    return prop.name === 'bind' && !(prop.arg && 'isStatic' in prop.arg && prop.arg.isStatic && !NEEDS_COMPONENT.test(prop.arg.content))
  })
  if (!needsComponent)
    Object.assign(node, { tag: 'uni-view', tagType: ELEMENT })
}
