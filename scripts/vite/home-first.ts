import type { HtmlTagDescriptor, Plugin } from 'vite'

const HOME = 'src/pages/home/index.vue'

/**
 * The app opens on the home tab. Its files are named in the web page itself, so that they load
 * beside the framework and not after it.
 */
export function homeFirst(): Plugin {
  return {
    name: 'home-first',
    transformIndexHtml(_, { bundle, chunk: entry }) {
      if (!bundle || !entry)
        return []
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      const home = chunks.find(({ moduleIds }) => moduleIds.some(id => id.split('?')[0].endsWith(HOME)))
      const needed = chunks.filter(chunk => chunk !== entry && (chunk === home || home?.imports.includes(chunk.fileName)))
      const styles = new Set(needed.flatMap(({ viteMetadata }) => [...viteMetadata?.importedCss ?? []]))
      return [
        ...needed.map(({ fileName }) => link({ rel: 'modulepreload', crossorigin: true }, fileName)),
        ...[...styles].map(file => link({ rel: 'preload', as: 'style' }, file)),
      ]
    },
  }
}

function link(attrs: Record<string, string | true>, file: string): HtmlTagDescriptor {
  return { tag: 'link', attrs: { ...attrs, href: `/${file}` }, injectTo: 'head' }
}
