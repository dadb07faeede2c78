import type { Plugin } from 'vite'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'

const FILE = 'static/LICENSE-packages.txt'
const LINE = '-'.repeat(78)

/** The folder with the texts of common licences, for code that comes without its licence text. */
const STANDARD_TEXTS = resolve('scripts/vite/licences')

/** The texts that a package brings along, such as LICENSE-MIT.txt or NOTICE. */
const TEXT = /^(?:licen[cs]e|copying|notice)(?!.*\.md$)|^licen[cs]e\.md$/i

const COMMENT = /\/\*[\s\S]*?\*\/|(?:^\/\/.*\n)+/gm
/** A comment that says whose code it is: packages also hold code of others, already bundled. */
const SAYS_WHOSE = /copyright|@license|\(c\) \d/i

/** Code of others within packages that don't bring its licence along. */
const WITHIN = [
  { file: /wasm-media-encoders\/wasm\/mp3/, name: 'LAME, from http://lame.sf.net', licence: 'LGPL-2.0' },
  { file: /__uniappquill\.js$/, name: 'Quill, from https://quilljs.com', licence: 'BSD-3-Clause' },
  { file: /__uniappquillhighlight\.js$/, name: 'highlight.js, from https://highlightjs.org', licence: 'BSD-3-Clause' },
  { file: /__uniappquillimageresize\.js$/, name: 'quill-image-resize-module, by @kensnyder', licence: 'MIT' },
  { file: /uni-app-view\.umd\.js$/, name: 'Vue, from https://vuejs.org', licence: 'MIT' },
]

/** What the framework's build copies into the phone app, past the bundler. */
const FRAMEWORK = resolve('node_modules/@dcloudio')
const TEMPLATE = join(FRAMEWORK, 'uni-app-vite/lib/template')
const copiedToPhones = () => [join(FRAMEWORK, 'uni-app-plus/dist/uni-app-view.umd.js'), ...readdirSync(TEMPLATE).map(file => join(TEMPLATE, file))]

interface Manifest {
  name: string
  version: string
  license: string
  author?: string | { name: string }
}

const read = (...path: string[]) => readFileSync(join(...path), 'utf8').trim()

function packageOf(file: string): string | undefined {
  let folder = dirname(file)
  // A folder of a package may have a manifest of its own, which only says how its files are to be read.
  while (folder.includes('node_modules') && !(existsSync(join(folder, 'package.json')) && JSON.parse(read(folder, 'package.json')).version))
    folder = dirname(folder)
  return folder.includes('node_modules') ? folder : undefined
}

/** Some packages keep their licence texts in a folder, "licenses". */
function textsIn(folder: string): string[] {
  return readdirSync(folder, { withFileTypes: true }).filter(({ name }) => TEXT.test(name)).flatMap(entry => entry.isDirectory() ? textsIn(join(folder, entry.name)) : read(folder, entry.name))
}

function noticeOf(folder: string, files: string[]): string {
  const { name, version, license, author = '' }: Manifest = JSON.parse(read(folder, 'package.json'))
  const texts = textsIn(folder)
  if (!texts.length)
    texts.push(`Copyright (c) ${typeof author === 'string' ? author : author.name}`, read(STANDARD_TEXTS, `${license}.txt`))
  const comments = files.filter(file => /\.m?js$/.test(file)).flatMap(file => read(file).match(COMMENT) ?? []).filter(comment => SAYS_WHOSE.test(comment))
  const others = WITHIN.filter(part => files.some(file => part.file.test(file)))
    .map(part => `It holds ${part.name}, under ${part.licence}:\n\n${read(STANDARD_TEXTS, `${part.licence}.txt`)}`)
  return [`${name} ${version} (${license})`, ...texts, ...new Set(comments), ...others].join('\n\n')
}

/** Adds a file to the build, with the licence notices of all packages that have ended up in the app. */
export function licences(): Plugin {
  return {
    name: 'licences',
    apply: 'build',
    generateBundle(_, bundle) {
      const isPhone = process.env.UNI_PLATFORM === 'app'
      if (isPhone && !bundle['app-service.js'])
        return
      const modules = Object.values(bundle).flatMap(file => file.type === 'chunk' ? Object.entries(file.modules) : [])
      const bundled = modules.filter(([, { renderedLength }]) => renderedLength).map(([id]) => id.replace(/^\0|\?.*$/g, ''))
      const copied = isPhone ? copiedToPhones() : []

      const packages = new Map<string, string[]>()
      for (const file of new Set([...bundled, ...copied])) {
        const folder = packageOf(file)
        if (folder)
          packages.set(folder, [...packages.get(folder) ?? [], file])
      }
      const notices = [...packages].map(([folder, files]) => noticeOf(folder, files)).sort()
      this.emitFile({ type: 'asset', fileName: FILE, source: `${notices.join(`\n\n${LINE}\n\n`)}\n` })
    },
  }
}
