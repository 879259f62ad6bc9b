/** The maker's server of the practice world, asked as programs ask it, by as many users as a test needs. */
import { after } from 'node:test';
import { bearer, PATHS } from '../../app/contract/server.ts';
import { DEMO, startPractice } from '../../practice/world.ts';

/** A test moves it. */
export const clock = { time: Date.parse('2026-03-02T05:00:00Z') };
export const world = await startPractice({ clock: { now: () => clock.time, sleep: async () => {} } });
after(world.close);

/** `POST /v1/me` with a body and a token: the answer, or its failure's status and code. */
export const call = async (what: string, body?: object | null, token = '') => {
  const [method = '', where] = what.split(' ');
  const response = await fetch(world.serverUrl + where, {
    method,
    headers: { 'Content-Type': 'application/json', Authorization: bearer(token) },
    body: body ? JSON.stringify(body) : null,
  });
  const answer = await response.json();
  return response.ok ? answer : `${response.status} ${answer.error.code}`;
};

export const logIn = (device_id = 'pc', { email, password } = DEMO) =>
  call(`POST ${PATHS.login}`, { email, password, device_id });

export const newAccount = async (email: string) => {
  const person = { email, password: 'password1' };
  await call(`POST ${PATHS.signup}`, {
    ...person,
    agree_terms: true,
    terms_version: world.server.termsVersion,
  });
  return (await logIn('pc', person)).access_token as string;
};
