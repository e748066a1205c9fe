async function openFolder(path: string[], create = false): Promise<FileSystemDirectoryHandle> {
  let folder = await navigator.storage.getDirectory()
  for (const name of path) folder = await folder.getDirectoryHandle(name, { create })
  return folder
}

const split = (path: string) => {
  const names = path.split('/')
  return { folder: names.slice(0, -1), name: names.at(-1)! }
}

/**
 * The app's private documents folder. Paths are names joined by "/". When a write ends, it replaces the whole file.
 * So only one write runs at a time, even if the app is open in several windows: otherwise, one would undo another.
 */
export const documents = {
  append: (path: string, text: string): Promise<void> =>
    navigator.locks.request('documents', async () => {
      const { folder, name } = split(path)
      const file = await (await openFolder(folder, true)).getFileHandle(name, { create: true })
      const writer = await file.createWritable({ keepExistingData: true })
      await writer.write({ type: 'write', position: (await file.getFile()).size, data: text })
      await writer.close()
    }),

  /** The names in a folder, in order; rejects when there is no such folder. */
  async list(path: string): Promise<string[]> {
    const names: string[] = []
    for await (const name of (await openFolder(path.split('/'))).keys()) names.push(name)
    return names.sort()
  },

  /** Removes a file, or a folder with all that it holds. */
  async remove(path: string): Promise<void> {
    const { folder, name } = split(path)
    await (await openFolder(folder)).removeEntry(name, { recursive: true })
  },
}
