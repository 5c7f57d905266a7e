/*
 * Posts calls to the server's functions and hands the parsed answers to callbacks. Each call has
 * its own loader and timer. The answer, an error or the end of the 20 seconds leads to `end`,
 * which cleans up and then calls the matching callback, if there is one.
 */
import { HttpLoader } from '../core/HttpLoader';
import { toText } from '../core/SdkUtils';

const API = { version: 1.6 };
type Reply = (answer: unknown) => void;

/** Calls the cloud functions of a server that implements Parse's REST protocol. */
export class ParseClient {
  static readonly TIMEOUT = 20_000;
  constructor(
    private readonly applicationId: string,
    private readonly key: string,
    /** The server's address, which must end in "/". */
    private readonly address: string,
  ) {}

  callFunction(name: string, parameters: object, onSuccess?: Reply, onFailure?: Reply): void {
    const loader = new HttpLoader();
    const end = (reply?: Reply) => (): void => {
      clearTimeout(timer);
      // Taken before the loader is closed and disposed of, because the callback gets the data
      // after that.
      const { data } = loader;
      loader.close();
      loader.dispose();
      reply?.(read(data));
    };
    const timer = setTimeout(end(onFailure), ParseClient.TIMEOUT);
    loader.on('complete', end(onSuccess));
    loader.on('error', end(onFailure));
    loader.on('error.security', end(onFailure));
    // Loading starts last, when the timer and all handlers are in place. A parameter named `api`
    // would replace the constant.
    loader.load({
      url: `${this.address}functions/${name}`,
      method: 'POST',
      contentType: 'application/json',
      headers: [
        { name: 'X-Parse-Application-Id', value: this.applicationId },
        { name: 'X-Parse-REST-API-Key', value: this.key },
        { name: 'X-HTTP-Method-Override', value: 'POST' },
      ],
      data: JSON.stringify({ api: API, ...parameters }),
    });
  }
}
/**
 * Missing data is read as 'null', and invalid JSON also gives null, so even `onSuccess` must
 * expect null.
 */
function read(data: string | ArrayBuffer | null): unknown {
  try {
    return JSON.parse(data instanceof ArrayBuffer ? toText(data) : (data ?? 'null'));
  } catch {
    return null;
  }
}
