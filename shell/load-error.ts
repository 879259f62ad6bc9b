/** Why a page could not be loaded. -3 means that another load took its place. */
export class LoadError extends Error {
  readonly code: number;
  readonly url: string;
  constructor(url: string, code: number, text: string) {
    super(text);
    this.name = 'LoadError';
    this.url = url;
    this.code = code;
  }
}
