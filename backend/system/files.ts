import type { Context } from 'hono'
import type { PictureName } from './pictures'
import type { Session } from './session'
import type { World } from './world'
import { belongingTo, idOf, newId } from '../kit/make'
import { pictures } from './pictures'

interface StoredFile {
  tenantId: string
  name: string
  contentType: string
  bytes: ArrayBuffer
}

/** All uploads by id. A picture is shown without a login, so its address names no tenant. */
export const filesOf = belongingTo<World, Map<string, StoredFile>>(() => new Map())

/** A file as the app reads it. Its addresses come without a scheme. */
function fileRecord(c: Context, id: string, path: string, name: string, contentType: string) {
  const url = new URL(c.req.url).host + path
  return { id, url, thUrl: url, name, filename: name, contentType, isDefault: false }
}

export function samplePicture(c: Context, name: PictureName) {
  return fileRecord(c, idOf('picture', name), `/media/pictures/${name}.svg`, `${name}.svg`, 'image/svg+xml')
}

/** The pictures of a record as JSON text, for its `iconPath`. */
export function pictureText(c: Context, ...names: PictureName[]): string {
  return JSON.stringify(names.map((name, index) => ({ ...samplePicture(c, name), isDefault: index === 0 ? 1 : 0 })))
}

/** An upload of the caller's tenant. */
export function uploadedFile(c: Context<Session>, id: string): StoredFile | undefined {
  const file = filesOf(c.var.world).get(id)
  return file?.tenantId === c.var.tenant.tenantId ? file : undefined
}

export function findFile(c: Context<Session>, id: string) {
  const file = uploadedFile(c, id)
  if (file)
    return fileRecord(c, id, `/files/${id}`, file.name, file.contentType)
  return Object.keys(pictures).map(name => samplePicture(c, name as PictureName)).find(sample => sample.id === id)
}

export async function storeFile(c: Context<Session>, file: File) {
  const id = newId()
  filesOf(c.var.world).set(id, {
    tenantId: c.var.tenant.tenantId,
    name: file.name,
    contentType: file.type,
    bytes: await file.arrayBuffer(),
  })
  return findFile(c, id)
}
