// node worldbosses.mjs ART_DIR
// Makes the world bosses from three ordinary ones: in other colours, and with a slow attack that
// lands as the hero falls.
import fs from 'node:fs';
import { turnHues } from './dye.mjs';

const BOSSES = {
  boss_frostwyrm: { base: 'dragonking',
    dye: (svg, part) => turnHues(turnHues(svg, 300, 360, -135), 0, /wing|breath/.test(part) ? 60 : 30, 180) },
  boss_hydra: { base: 'serpent', dye: svg => turnHues(svg, 150, 215, -65) },
  boss_titan: { base: 'giant', dye: svg => turnHues(svg, 195, 222, -45) },
};
const STRIKES_AT = 1.9, LASTS = 2.9, SWING = 0.16;

// The wind-up takes most of the added time, so that the swing itself stays quick.
function slowed({ duration, events, tracks, show = {} }) {
  const strike = events.find(([, name]) => name === 'attack')[0], drawn = strike - SWING;
  const later = t => +(t <= drawn ? t / drawn * (STRIKES_AT - SWING)
    : t <= strike ? t - strike + STRIKES_AT
      : STRIKES_AT + (t - strike) / (duration - strike) * (LASTS - STRIKES_AT)).toFixed(3);
  const retimed = value => Array.isArray(value) ? value.map(([t, ...rest]) => [later(t), ...rest])
    : Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, retimed(inner)]));
  return { duration: LASTS, loop: false, events: [[STRIKES_AT, 'attack']],
    tracks: retimed(tracks), show: retimed(show) };
}

const figures = `${process.argv[2]}/figures`, json = JSON.stringify;
const lines = items => items.map(item => '    ' + item).join(',\n');
for (const [name, { base, dye }] of Object.entries(BOSSES)) {
  const { bones, slots, animations: { idle, attack } } = JSON.parse(fs.readFileSync(`${figures}/${base}/rig.json`));
  const seen = slots.filter(({ part, hidden }) => !hidden || idle.show?.[part] || attack.show?.[part]);
  fs.rmSync(`${figures}/${name}`, { recursive: true, force: true });
  fs.mkdirSync(`${figures}/${name}`);
  for (const { part } of seen)
    fs.writeFileSync(`${figures}/${name}/${part}.svg`,
      dye(fs.readFileSync(`${figures}/${base}/${part}.svg`, 'utf8'), part));
  fs.writeFileSync(`${figures}/${name}/rig.json`, `{\n  "name": ${json(name)},\n` +
    `  "bones": [\n${lines(bones.map(bone => json(bone)))}\n  ],\n` +
    `  "slots": [\n${lines(seen.map(slot => json(slot)))}\n  ],\n` +
    `  "animations": {\n${lines([`"idle": ${json(idle)}`, `"attack": ${json(slowed(attack))}`])}\n  }\n}\n`);
}
