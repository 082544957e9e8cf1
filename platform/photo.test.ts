import { expect, test, vi } from 'vitest';

vi.mock('expo-file-system', async (original) => {
  const { Paths: addresses } = await original<typeof import('expo-file-system')>();
  class Directory {
    uri: string;
    constructor(...parts: ConstructorParameters<typeof import('expo-file-system').Directory>) {
      this.uri = addresses.join(...parts);
    }
  }
  class File extends Directory {
    exists = true;
    parentDirectory = new Directory(addresses.dirname(this.uri));
  }
  const [cache, document] = [
    new Directory('file:///data/cache/'),
    new Directory('file:///data/files/'),
  ];
  return { Directory, File, Paths: { cache, document } };
});

test.each([
  ['cache/ImagePicker/a.jpg', true],
  ['files/photos/a.jpg', true],
  ['cache/DocumentPicker/plan.pdf', true],
  ['cache/RA-Bill-1.pdf', false],
  ['cache/ImagePicker/../RA-Bill-1.pdf', false],
  ['cache/ImagePicker/..\\..\\databases\\RKStorage', false],
  ['cache/ImagePicker/..%2F..%2Fdatabases%2FRKStorage', false],
  ['cache/ImagePicker/%2e%2e/RA-Bill-1.pdf', false],
])('only what a picker gave may leave the phone: %s', async (path, mayLeave) => {
  const { isOnPhone } = await import('./photo.ts');
  expect(isOnPhone(`file:///data/${path}`)).toBe(mayLeave);
});
