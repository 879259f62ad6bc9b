/** The user's accounts at Kakao, Naver and Apple, and the sites that take them. */
import type { LinkRow, SocialProvider, SocialWay } from '../../../contract/page.ts';
import { PROVIDERS } from '../../../contract/providers.ts';
import { api } from '../../frame/state.ts';

let ways: { [P in SocialProvider]?: SocialWay } = {};
let accounts: Awaited<ReturnType<typeof api.providerInfo>> = {};

export async function loadProviders(): Promise<void> {
  [ways, accounts] = await Promise.all([api.socialInfo(), api.providerInfo()]);
}

export const wayOf = (provider: SocialProvider) => ways[provider];
export const nameOf = (provider?: SocialProvider | '') => (provider ? PROVIDERS[provider].label : '간편');

/** Those that the site takes, where the program can press their buttons. */
export const providersAt = ({ id, autoSupported }: LinkRow) =>
  autoSupported ? (Object.keys(ways) as SocialProvider[]).filter(way => ways[way]!.sites.includes(id)) : [];

/** The saved account, most of it hidden. */
export const savedAccount = (provider?: SocialProvider) => (provider && accounts[provider]?.user) || '';
