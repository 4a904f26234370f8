// Plays the page in build/web on a phone's screen.
import assert from 'node:assert/strict';
import {mkdtempSync, readFileSync, rmSync, writeFileSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {looksLikeDesktop, scriptOfGallery} from './gallery.js';
import * as habits from './habits.js';
import * as host from './host.js';
import {drawsSmoothly, loadsLittleBeforeLogin, startsQuickly, startsQuicklyOnSlowPhone, staysSmall} from './limits.js';
import {Network} from './network.js';
import {Phone} from './phone.js';
import {findPlayer, gemsOf, logIn, logInAgain, logInElsewhere, makeCharacter, staminaOf, strikeAndClaimUntil,
  strikeEggUntil, strikeOnce, wornBy} from './player.js';
import {makeVeteransSaves, servePage, start} from './programs.js';

async function playAndReload(phone) {
  const save = () => phone.saved();
  await logIn(phone, ['rowan']);
  assert(!await habits.hasAskedToKeepProgress(phone));
  await makeCharacter(phone, save);
  const before = await strikeAndClaimUntil(phone, save, player => gemsOf(player) > 0);
  assert(wornBy(before) > 0);
  assert(await habits.hasAskedToKeepProgress(phone));

  await habits.keepsLastSave(phone);
  await logInAgain(phone);
  const kept = staminaOf(findPlayer(await save()));
  const after = await strikeAndClaimUntil(phone, save, player => staminaOf(player) !== kept);
  assert.equal(after.Name, before.Name);
  assert(wornBy(after) >= wornBy(before));
}

async function playInThePage() {
  const address = await servePage();
  host.refusesOddOptions();
  await host.answersOddRequests(address);
  await Promise.all([host.endsSilentConnections(address), host.waitsForSilentLine(address)]);
  await host.leavesRoomBesideNeighbour(address);
  await host.staysAtItsPort(address);
  await host.returnsToItsFirstPort();
  await startsQuicklyOnSlowPhone(address);
  await loadsLittleBeforeLogin(address);
  const phone = await Phone.start();
  try {
    // The story would take minutes where the GPU is emulated. Without the game's own record, its first
    // start would clear the preferences.
    await phone.keep(address, 'preferences.json', '{"COMPLETE_MOVIE": "1", "PrivacyAgreement": "1", "GameLocalData_1.0.0": "{}"}');
    await phone.open(address);
    await phone.untilLogged('OnLoadConfigs Completed');
    await startsQuickly(phone);
    await habits.canBeInstalled(phone);
    await habits.readsPartsFromAnyHost(phone);
    await habits.continuesBrokenDownload(phone);
    await habits.asksForNothingTwice(phone);
    await habits.canBeTurnedWhileTyping(phone);
    await habits.showsTextAboveKeyboard(phone);
    await habits.playsOnWhileLetterComes(phone);
    await playAndReload(phone);
    await habits.staysUprightInFullScreen(phone);
    await habits.tellsOfLostConnection(phone);
    await habits.isSilentInBackground(phone);
    await habits.neitherZoomsNorSelects(phone);
    await habits.canBeTouchedBelowHourglass(phone);
    await habits.refusesSecondTab(phone, address);
    await habits.refusesSecondTabWithoutLocks(phone, address);
    await habits.startsAgainAfterCrash(phone);
    await habits.staysClearOfNotch(phone);
    await phone.page.close();
    await habits.tellsOfMissingGraphics(phone, address);
    await habits.playsWhereNothingIsKept(phone, address);
    await habits.leavesWhatItCouldNotRead(phone, address);
    await habits.startsInOddBrowsers(phone, address);
    await habits.startsFromPoorHost(phone, address);
    await habits.showsNoIncompleteLogin(phone, address);
    await habits.opensScreensWithoutConnection(phone, address);
  } finally {
    await phone.close();
  }
}

// The page keeps the progress every few seconds, and a veteran has a lot of it.
async function savesWithoutStutter() {
  const phone = await Phone.start();
  try {
    const address = await servePage();
    for (const [name, text] of makeVeteransSaves()) await phone.keep(address, name, text);
    await phone.open(address);
    await phone.untilLogin();
    await phone.limitLine(1.6);
    await logInAgain(phone);
    const save = () => phone.saved(), before = staminaOf(findPlayer(await save()));
    await strikeEggUntil(phone, save, player => staminaOf(player) < before);  // the main scene has opened
    assert(!await phone.page.evaluate(() => isMissingFile), 'the game stood still for a file');
    await phone.limitLine(1000);
    await phone.page.waitForFunction(() => bar.hidden);
    drawsSmoothly(await phone.framesDuring(async () => {
      for (let i = 0; i < 10; ++i) {
        await strikeOnce(phone);
        await phone.wait(1);
      }
    }));
    await habits.leavesOnlyAfterWarning(phone);
  } finally {
    await phone.close();
  }
}

async function playOnAnotherServer() {
  const folder = mkdtempSync(join(tmpdir(), 'vale-server-'));
  const script = join(folder, 'script');
  writeFileSync(script, `${scriptOfGallery(folder)}\nserve others\nwait 1200`);
  const [, port] = await start('xvfb-run', ['--auto-servernum', 'build/vale', '--size', '412x892', '--save', folder,
    '--script', script], /reach the server at \S+:(\d+)/);
  const network = await Network.to(port);
  const phone = await Phone.start();
  try {
    const address = await servePage('--account', `http://127.0.0.1:${network.port}/`);
    // The story and all news count as seen.
    await phone.keep(address, 'preferences.json', readFileSync(join(folder, 'preferences.json'), 'utf8'));
    await phone.open(address);
    await logInElsewhere(phone, 'secret');
    await phone.page.waitForFunction(() => bar.hidden);  // all files are there
    drawsSmoothly(await phone.framesDuring(() => looksLikeDesktop(phone, folder)));
    await staysSmall(phone);
    await habits.survivesLostPictures(phone);

    const save = () => JSON.parse(readFileSync(join(folder, 'server.json'), 'utf8'));
    const before = staminaOf(findPlayer(save()));
    network.cut();
    await phone.wait(3);
    network.restore();
    await strikeEggUntil(phone, save, player => staminaOf(player) < before);
  } finally {
    await phone.close();
    network.close();
    rmSync(folder, {recursive: true, force: true});
  }
}

try {
  await playInThePage();
  await savesWithoutStutter();
  await playOnAnotherServer();
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
} finally {
  process.exit();
}
