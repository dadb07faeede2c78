import { PlatformFailure } from './failure'

/** The content of a file on the phone, as text or as a data address. A browser has no such files. */
export function readLocalFile(path: string, form: 'text' | 'dataAddress'): Promise<string> {
  return new Promise((resolve, reject) => {
    const fail = () => reject(new PlatformFailure('readFile:fail'))

    function read(file: PlusIoFile) {
      const reader = new plus.io.FileReader!()
      reader.onload = () => resolve(reader.result ?? '')
      reader.onerror = fail
      if (form === 'text')
        reader.readAsText(file, 'utf-8')
      else
        reader.readAsDataURL(file)
    }

    plus.io.resolveLocalFileSystemURL(path, entry => (entry as unknown as PlusIoFileEntry).file(read, fail), fail)
  })
}
