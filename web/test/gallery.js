// Compares a dozen screens of the page with the desktop's pictures of the same player.
import assert from 'node:assert/strict';
import {readFileSync} from 'node:fs';
import {join} from 'node:path';
import {restsOnStillScreen} from './limits.js';
import {placeOf} from './places.js';
import {root} from './programs.js';

// Each opens from the main scene by the button of this name.
const screens = ['AdventureBtn', 'BackpackBtn', 'DragonBtn', 'FaZhenBtn', 'GenieBtn', 'MailBtn',
  'MonsterCollectionBtn', 'PkBtn', 'SettingBtn', 'ShopBtn', 'TerritoryBtn', 'UnionBtn'];
const mostDifference = 0.03;  // of the colours, from 0 to 1; other screens differ by more than 0.1

// What the desktop plays to take its pictures.
export function scriptOfGallery(folder) {
  const visits = screens.map(name => `tap ${name}\nwait 2\nshot ${folder}/${name}.png\ntap CloseBtn\nwait 1`);
  return ['start veteran', 'wait 2', `tree ${folder}/nodes`, ...visits].join('\n');
}

// Returns how much two pictures differ, looked at from afar.
async function compare(page, ...pictures) {
  return page.evaluate(async pictures => {
    const [a, b] = await Promise.all(pictures.map(async picture => {
      const image = new Image();
      image.src = 'data:image/png;base64,' + picture;
      await image.decode();
      const width = 54, height = 117, canvas = new OffscreenCanvas(width, height), context = canvas.getContext('2d');
      context.imageSmoothingQuality = 'high';
      context.drawImage(image, 0, 0, width, height);
      return context.getImageData(0, 0, width, height).data;
    }));
    return a.reduce((sum, value, i) => sum + Math.abs(value - b[i]), 0) / 255 / a.length;
  }, pictures.map(picture => picture.toString('base64')));
}

export async function looksLikeDesktop(phone, folder) {
  const nodes = readFileSync(`${folder}/nodes`, 'utf8');
  for (const name of screens) {
    const expected = readFileSync(`${folder}/${name}.png`), path = join(root, `build/web-${name}.png`);
    await phone.untilSeen();
    await phone.tap(...placeOf(nodes, name));
    let difference;
    for (let i = 0; i < 30 && !(difference < mostDifference); ++i) {
      await phone.wait(1);
      difference = await compare(phone.page, await phone.page.screenshot({path}), expected);
    }
    assert(difference < mostDifference, `${path} differs from the desktop by ${difference}`);
    if (name === 'ShopBtn') await restsOnStillScreen(phone);
    await phone.goBack();
    await phone.wait(1);
  }
}
