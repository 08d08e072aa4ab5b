/** What stands in the previewed page in the place of a font or picture: its kind and its name. */
const NAMED = /data:([\w/+-]+);base64,([0-9a-f]{64})(?![\w+/=])/g;

/** A card page, and the fonts and pictures it shows by what stands in their place. */
export interface PreviewPage {
  readonly html: string;
  readonly parts: ReadonlyMap<string, Blob>;
}

/** The fonts and pictures of the previewed page, which the core sends once and only names from then on. */
export class PreviewParts {
  #held = new Map<string, Blob>();

  names(): string[] {
    return [...this.#held.keys()];
  }

  add(parts: Readonly<Record<string, Uint8Array>>) {
    for (const [name, bytes] of Object.entries(parts)) this.#held.set(name, new Blob([bytes as BlobPart]));
  }

  /** The page with the parts that it shows. The others are forgotten. */
  pageOf(html: string): PreviewPage {
    const shown = new Map<string, Blob>();
    const parts = new Map<string, Blob>();
    for (const [address, type = '', name = ''] of html.matchAll(NAMED)) {
      const part = this.#held.get(name);
      if (!part) continue;
      shown.set(name, part);
      parts.set(address, part.slice(0, part.size, type));
    }
    this.#held = shown;
    return { html, parts };
  }
}
