// The phone's files, kept in memory, and what prints and shares them.
import { randomUUID } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { SharedObject } from './native';

export function makeFiles() {
  // Contents are keyed by full address, and folders are kept apart from them. Writing a file
  // therefore doesn't require its folder to exist.
  const files = new Map<string, Buffer>();
  const folders = new Set(['file:///cache/', 'file:///documents/']);
  /** The files that went to the share sheet, as they were at that moment. */
  const shared: { uri: string; content?: string }[] = [];

  /** Puts a new file into the cache and answers its address. */
  function cached(ending: string, content: string) {
    // The random part keeps two files with the same ending apart. The ending may hold more than
    // the type, as `12000.jpg` does.
    const uri = `file:///cache/${randomUUID()}.${ending}`;
    files.set(uri, Buffer.from(content));
    return uri;
  }
  // Only a missing file throws. An empty one is a Buffer of length 0, which is still truthy, and
  // reads as empty text.
  function read(uri: string) {
    const content = files.get(uri);
    if (!content) throw new Error(`No such file: ${uri}`);
    return content;
  }

  class FileSystemDirectory extends SharedObject {
    readonly uri: string;
    constructor(uri: string) {
      super();
      this.uri = uri.replace(/\/?$/, '/');
    }
    get exists() {
      return folders.has(this.uri);
    }
    validatePath() {}
    create() {
      folders.add(this.uri);
    }
    /**
     * Searches by prefix, so files in deeper folders are listed as well.
     */
    listAsRecords() {
      const inside = [...files.keys()].filter((uri) => uri.startsWith(this.uri));
      return inside.map((uri) => ({ uri, isDirectory: false }));
    }
    delete() {
      for (const { uri } of this.listAsRecords()) files.delete(uri);
      folders.delete(this.uri);
    }
  }

  class FileSystemFile extends SharedObject {
    constructor(public uri: string) {
      super();
    }
    get exists() {
      return files.has(this.uri);
    }
    get size() {
      return files.get(this.uri)?.length ?? 0;
    }
    validatePath() {}
    create = () => this.write('');
    delete = () => files.delete(this.uri);
    /**
     * Replaces the whole content. The encoding matters for text only: with `base64` the text is
     * decoded first, and without an encoding it is stored as UTF-8.
     */
    write(content: string | Uint8Array, options?: { encoding?: 'utf8' | 'base64' }) {
      const isText = typeof content === 'string';
      files.set(this.uri, isText ? Buffer.from(content, options?.encoding) : Buffer.from(content));
    }
    textSync = () => read(this.uri).toString();
    base64Sync = () => read(this.uri).toString('base64');
    bytesSync = () => new Uint8Array(read(this.uri));
    text = async () => this.textSync();
    base64 = async () => this.base64Sync();
    bytes = async () => this.bytesSync();
    copySync({ uri }: { uri: string }) {
      const target = uri.endsWith('/') ? uri + this.uri.split('/').pop() : uri;
      files.set(target, read(this.uri));
      return target;
    }
    /**
     * The order matters: a missing file throws in the copy before anything changes, and `delete`
     * must still see the old address.
     */
    moveSync(to: { uri: string }) {
      const target = this.copySync(to);
      this.delete();
      this.uri = target;
    }
    // These two work on another thread: who doesn't wait for them finds no file.
    copy = (to: { uri: string }) => pause(0).then(() => this.copySync(to));
    move = (to: { uri: string }) => pause(0).then(() => this.moveSync(to));
  }

  const modules = {
    FileSystem: {
      FileSystemFile,
      FileSystemDirectory,
      FileSystemUploadTask: SharedObject,
      FileSystemDownloadTask: SharedObject,
      cacheDirectory: 'file:///cache/',
      documentDirectory: 'file:///documents/',
      availableDiskSpace: 2 ** 30,
    },
    ExpoPrint: {
      printToFileAsync: async ({ html }: { html: string }) => ({ uri: cached('pdf', html) }),
    },
    ExpoSharing: {
      // A missing file is recorded with undefined content and doesn't throw.
      shareAsync: async (uri: string) => shared.push({ uri, content: files.get(uri)?.toString() }),
    },
  };
  return { modules, shared, cached };
}
