// Makes the sounds of the game: node tools/sounds/make.mjs [NAME...]. Needs oggenc, which Debian has
// in vorbis-tools.
import { effects } from './effects.mjs';
import * as music from './music.mjs';

const folder = new URL('../../assets/sounds/', import.meta.url).pathname;
const named = (kind, sounds) => Object.entries(sounds).map(([name, make]) => [`${kind}_${name}`, make]);
const wanted = process.argv.slice(2);

for (const [name, make] of [...named('sound', effects), ...named('music', music)])
  if (!wanted.length || wanted.includes(name)) make().save(`${folder}${name}.ogg`);
