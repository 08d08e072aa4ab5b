/** A name as it stands in the previewed page, in the place of the data itself. */
const NAMED = /(?<=;base64,)[0-9a-f]{64}(?![\w+/=])/g;

/** The fonts and pictures of the previewed page, which the core sends once and only names from then on. */
export class PreviewParts {
  #held = new Map<string, string>();

  names(): string[] {
    return [...this.#held.keys()];
  }

  add(parts: Readonly<Record<string, Uint8Array>>) {
    for (const [name, bytes] of Object.entries(parts)) this.#held.set(name, bytes.toBase64());
  }

  /** The whole page. Parts that it does not show are forgotten. */
  putInto(html: string): string {
    const shown = new Map<string, string>();
    const page = html.replace(NAMED, (name) => {
      const data = this.#held.get(name);
      if (data !== undefined) shown.set(name, data);
      return data ?? name;
    });
    this.#held = shown;
    return page;
  }
}
