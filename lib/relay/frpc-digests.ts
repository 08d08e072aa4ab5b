/**
 * The SHA-256 of the tunnel client program in each official archive, written by `scripts/frpc-digests.ts`. A program without a
 * value here is neither fetched nor run.
 */
export const BINARY_SHA256 = {
  windows_amd64: '',
  darwin_arm64: '',
  darwin_amd64: '',
  linux_amd64: '',
};
