// Plays the game by taps.
import assert from 'node:assert/strict';
import {join} from 'node:path';
import {findFirstPlaces} from './places.js';
import {root} from './programs.js';

const places = findFirstPlaces();

export const staminaOf = player => player.GameData.Asserts[10003];
export const gemsOf = player => player.GameData.Asserts[10002] || 0;
export const wornBy = player => Object.keys(player.GameData.Equipments).length;

export async function logIn(phone, words) {
  await phone.untilLogin();
  for (const word of words) await phone.enter(word);
}

// The local server asks a returning player for nothing but a tap.
export async function logInAgain(phone) {
  await phone.untilLogin();
  await phone.tap(...places.play);
}

// Another server first checks the password.
export async function logInElsewhere(phone, password) {
  await logIn(phone, [password]);
  let isConnected = false;
  phone.page.once('websocket', () => { isConnected = true; });
  for (let i = 0; i < 60 && !isConnected; ++i) {
    await phone.tap(...places.play);
    await phone.wait(1);
  }
}

// Returns the player in what the server has saved, once there is a character.
export function findPlayer(save) {
  const isPlayer = ([key, data]) => key.startsWith('Player ') && data.IsRoleInit;
  return (Object.entries(save || {}).find(isPlayer) || [])[1];
}

// Taps these buttons in turn until the saved player is as expected, and returns that player.
async function tapUntil(phone, buttons, readSave, isExpected, pause = 0.6) {
  const end = Date.now() + 600e3;  // a busy machine needs most of it
  while (Date.now() < end) {
    for (const [x, y] of buttons) {
      await phone.tap(x, y);
      await phone.wait(pause);
    }
    const player = findPlayer(await readSave());
    if (player && isExpected(player)) return player;
  }
  await phone.picture(join(root, 'build/web-failure.png'));
  assert.fail(`the player never got there; see build/web-failure.png. The page logged:\n${phone.log.join('\n')}`);
}

export async function makeCharacter(phone, readSave) {
  // The button waits until nobody has touched the screen for a second.
  return tapUntil(phone, [places.confirmCharacter], readSave, () => true, 3);
}

export const strikeOnce = phone => phone.tap(...places.egg);

// For a player for whom something else lies at the other places.
export async function strikeEggUntil(phone, readSave, isExpected) {
  return tapUntil(phone, [places.egg], readSave, isExpected);
}

export async function strikeAndClaimUntil(phone, readSave, isExpected) {
  // The better choice about a new piece lies over the egg.
  return tapUntil(phone, [places.egg, places.quest], readSave, isExpected);
}
