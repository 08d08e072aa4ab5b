/** What this run was told about the outside services. Read once, before anything else uses them. */
import { dirname, join } from 'node:path';
import { BUILD_CONFIG, envFilePaths, loadEnvConfig, resolveKeys } from '../../lib/shell/configuration.ts';
import { applicationFolder, userDataFolder } from '../shell/paths.ts';

const builtIn = {
  /** The account server; every path is appended to it. */
  SERVER_URL: 'https://account.tavelo.example/api/v1',
  BACKEND_URL: 'https://tunnel.tavelo.example',
  APP_API_KEY: '',
  /** Games behind the tunnel are reached at their code, a point and this. */
  DOMAIN: 'play.tavelo.example',
  /** The Pass page, when it has an address of its own. */
  PASS_URL: '',
  /** The folder of the online theme library. */
  LIBRARY_BASE_URL: 'https://themes.tavelo.example/',
  /** Where the songs of Demo Night lie: the folder "demo-night/" at the root of a file store. */
  DEMO_URL_PREFIX: 'https://files.tavelo.example/demo-night/',
  /** Where new versions are made known: a web folder, with a slash at its end. */
  UPDATE_FEED_URL: '',
  /** "tunnel", or anything else for the game relay. */
  TRANSPORT: '',
};

export type ConfigurationKey = keyof typeof builtIn;

/** What the env files say. Keys that only one feature reads are looked up here, after the environment. */
export const envConfig = loadEnvConfig(
  envFilePaths(process.env.TAVELO_BINGO_ENV_FILE, [
    process.cwd(),
    applicationFolder,
    dirname(process.execPath),
    userDataFolder,
  ]),
);

/** What the maker set for hosts. A checkout has none. */
const buildConfig = loadEnvConfig([join(applicationFolder, BUILD_CONFIG)]);

const sandbox = process.env.TAVELO_BINGO_SANDBOX_URL;

export const config = resolveKeys(builtIn, [
  process.env,
  envConfig,
  // Set by the launcher when it started the sandbox.
  {
    SERVER_URL: sandbox,
    LIBRARY_BASE_URL: sandbox && `${sandbox}/themes/`,
    DEMO_URL_PREFIX: sandbox && new URL('/demo-night/', sandbox).href,
  },
  buildConfig,
]);

/** Refuses a feature that cannot work without these keys, in words that name them. */
export const requireConfig = (keys: readonly ConfigurationKey[], context: string) => {
  const missing = keys.filter((key) => !config[key]);
  if (missing.length) throw new Error(`${context} is not configured. Missing: ${missing.join(', ')}`);
};

/** How phones reach the next game; hosts have no setting for it. */
export const selectedTransport = (): 'relay' | 'tunnel' =>
  config.TRANSPORT.trim().toLowerCase() === 'tunnel' ? 'tunnel' : 'relay';
