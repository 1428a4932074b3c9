import { Service } from '@angular/core';
import type { NativeUploadRequest } from '../native-bridge';

/** The native layer's stand-in in a browser. */
@Service()
export class WebNative {
  async clear(command: string | number): Promise<void> {
    console.info('No answer yet to', command);
  }

  async upload(request: NativeUploadRequest): Promise<void> {
    console.info('No upload yet to', request.params.uploadUrl);
  }
}
