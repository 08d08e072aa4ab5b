import type { OwnPack, PackCatalogue, PackDownload, PackDownloaded, PackRefused } from '../packs/pack.ts';
import { as, request } from './define.ts';

/** The content pack and its downloads. */
export const ostrelPack = {
  catalogue: request('ostrel-pack-catalogue', as<() => PackCatalogue | PackRefused>()),
  me: request('ostrel-pack-me', as<() => OwnPack | PackRefused>()),
  select: request('ostrel-pack-select', as<(slugs: readonly string[]) => object | PackRefused>()),
  download: request('ostrel-pack-download', as<(slug: string, type: PackDownload) => PackDownloaded>()),
};
