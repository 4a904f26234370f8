// The blows of the world bosses. Each stands where its boss does, and falls on the hero to the left.
import { bolt, drop, each, shard } from '../companions/pen.mjs';
import { go, life } from '../companions/stage.mjs';
import { once, prop } from './rigging.mjs';
import { flash, jagged, light } from './common.mjs';

const HERO_X = -440;

const barrage = (name, missile, deep, pale) => prop(name, { frame: [HERO_X, 340, 900] }, {
  light: light(pale),
  missile,
  crash: [jagged(9, 110, deep), jagged(9, 80, pale), jagged(9, 44, 'FFFFFF')],
}, {
  attack: once(0.95, each('0,90,0 -90,-10,0.12 90,10,0.24 -40,130,0.36 20,30,0.46', (aside, y, t, i) => {
    const x = HERO_X + aside;
    return [
      { draw: 'missile', rotate: -20, x: go(t, t + 0.16, x + 260, x, 'linear'),
        y: go(t, t + 0.16, y + 720, y, 'linear'), scale: life(t, t + 0.19, 1.1, 0.2, 0.85) },
      flash(t + 0.13, t + 0.48, 3.5, { x, y }),
      { draw: 'crash', x, y, rotate: i * 50, scale: life(t + 0.14, t + 0.44, 1.1) },
    ];
  })),
});

export const bosses = [
  barrage('hail', shard(0, 190, -90, 210, 64), '469DF5', 'BDF1FF'),
  barrage('venom', drop(0, 30, 48, 'B4EC7C 379A4C'), '379A4C', 'B4EC7C'),
  barrage('bolts', bolt(0, 90, 220), 'FF8F3C', 'FFE98F'),
];
