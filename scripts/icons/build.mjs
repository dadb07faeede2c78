import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { bankingPictures } from './banking.mjs'
import { iconClasses, iconFont, iconNames } from './font.mjs'
import { toGif } from './gif.mjs'
import { facePicture, greetingPictures, newsPicture, toDoPicture } from './home.mjs'
import { launchPicture } from './launch.mjs'
import { mapPictures, markerPictures, medalPicture, signFailurePicture } from './map.mjs'
import { packagePictures } from './package.mjs'
import { paperPictures } from './papers.mjs'
import { pickingPictures } from './picking.mjs'
import { cartPictures, functionNames, functionPicture, loadingFrames, logo, menuPictures, tabPictures } from './pictures.mjs'
import { printPictures } from './print.mjs'
import { toPng } from './raster.mjs'
import { medalPictures } from './report.mjs'
import { emptyPictures } from './scenes.mjs'
import { licence } from './shapes.mjs'

const source = new URL('../../src/', import.meta.url)

function write(path, content) {
  const file = new URL(path, source)
  mkdirSync(new URL('.', file), { recursive: true })
  writeFileSync(file, content)
}

function table(name) {
  const [, ...rows] = readFileSync(new URL(name, import.meta.url), 'utf8').trim().split('\n')
  return rows.map(row => row.split('\t'))
}

const glyphs = table('glyphs.tsv')
for (const [format, font] of Object.entries(await iconFont(glyphs)))
  write(`static/font/iconfont.${format}`, font)
write('styles/icons.scss', iconClasses(glyphs))
write('components/public/pub-icon/names.ts', iconNames(glyphs))

const functions = table('functions.tsv')
for (const [file, shape, colour] of functions)
  write(`static/img/app/${file}`, toPng(functionPicture(shape, colour, file.endsWith('_add.png')), 132, 64))
write('components/business/biz-function-tile/pictures.ts', functionNames(functions))
for (const [file, shape, colour] of table('settlement.tsv'))
  write(`static/img/settlement/${file}`, toPng(functionPicture(shape, colour), 132, 64))
for (const [file, shape, colour] of table('receipt.tsv'))
  write(`static/img/receipt/${file}`, toPng(functionPicture(shape, colour), 132, 64))
for (const [name, svg] of Object.entries(tabPictures))
  write(`static/img/tabbar/${name}.png`, toPng(svg, 96, 16))
for (const [name, svg] of Object.entries(cartPictures))
  write(`static/img/sale/${name}.png`, toPng(svg, 96, 16))
for (const [code, svg] of emptyPictures.entries())
  write(`static/img/empty/${code}.png`, toPng(svg, 512, 128))
for (const [name, svg] of Object.entries(menuPictures))
  write(`static/img/svg/${name}.svg`, svg)

for (const [name, svg] of Object.entries(greetingPictures))
  write(`static/img/home/${name}.svg`, svg)

for (const [name, svg] of Object.entries(paperPictures))
  write(`static/img/${name}.png`, toPng(svg, 720, 64))

// An iPhone draws a marker as large as its picture, whatever the app says, and takes the scale from the name.
for (const [name, svg, width] of markerPictures)
  write(`static/img/map/${name}@3x.png`, toPng(svg, 3 * width, 32))
for (const [name, svg] of Object.entries(mapPictures))
  write(`static/img/map/${name}.png`, toPng(svg, 72, 32))
write('static/img/map/signFailure.png', toPng(signFailurePicture, 192, 32))
write('static/img/commission/medal.png', toPng(medalPicture, 72, 32))
for (const [index, svg] of medalPictures.entries())
  write(`static/img/report/${index + 1}.png`, toPng(svg, 72, 32))

for (const [name, svg] of Object.entries(printPictures))
  write(`static/img/print/${name}.png`, toPng(svg, 288, 32))
for (const [name, svg] of Object.entries(pickingPictures))
  write(`static/img/sale/${name}.png`, toPng(svg, 288, 32))

for (const [name, svg, width] of bankingPictures)
  write(`static/img/${name}.png`, toPng(svg, width, 64))

// Only the phone build takes this folder along.
for (const [name, svg, width] of packagePictures)
  write(`static/app-plus/${name}.png`, toPng(svg, width, 128))

write('static/img/news.png', toPng(newsPicture, 72, 32))
write('static/img/undo.png', toPng(toDoPicture, 132, 64))
write('static/img/face.png', toPng(facePicture, 180, 32))
write('static/img/logo.png', toPng(logo, 256, 128))
write('static/img/launch.svg', launchPicture)
write('static/img/loading.gif', toGif(loadingFrames, 120, 4))
write('static/LICENSE-shapes.txt', licence)
