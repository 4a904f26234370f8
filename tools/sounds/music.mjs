// Pieces that go round without an end, unless they say otherwise.
import { Mix, air, bass, bell, chance, flute, harp, kalimba, pitch, strings, thump } from './synth.mjs';

const chords = {
  C: ['C3', 'G3', 'C4', 'E4', 'G4'], Am: ['A2', 'E3', 'A3', 'C4', 'E4'], F: ['F2', 'C3', 'A3', 'C4', 'F4'],
  G: ['G2', 'D3', 'G3', 'B3', 'D4'], Dm: ['D3', 'A3', 'D4', 'F4', 'A4'], Em: ['E3', 'B3', 'E4', 'G4', 'B4'],
  D: ['D3', 'A3', 'D4', 'F#4', 'A4'], Bm: ['B2', 'F#3', 'B3', 'D4', 'F#4'],
};

// Bars of eighths: a note lasts as long as dots follow it, "-" is a rest.
function play(mix, beat, firstBar, bars, instrument, level, pan) {
  const steps = bars.flatMap(bar => bar.split(' '));
  steps.forEach((note, step) => {
    if (note === '.' || note === '-') return;
    let length = 1;
    while (steps[step + length] === '.') length++;
    const at = (firstBar * 8 + step) * beat / 2 + chance() * 0.008;
    const accent = step % 8 === 0 ? 1 : step % 2 === 0 ? 0.9 : 0.78;
    mix.add(at, instrument(pitch(note), length * beat / 2), level * accent * (0.92 + 0.16 * chance()), pan);
  });
}

// Chords, a bass, and a plucked pattern of chord notes; 5 is the first one an octave higher.
function accompany(mix, beat, names, { pattern, level, driven = false }) {
  const steps = driven ? [0, 1.5, 2, 3, 3.5] : [0, 2.5];
  names.forEach((name, bar) => {
    const at = bar * 4 * beat, notes = chords[name].map(pitch);
    notes.slice(1).forEach((f, i) => mix.add(at, strings(f, 4 * beat), 0.035, [-0.4, 0.4, -0.2, 0.2][i]));
    steps.forEach((step, i) =>
      mix.add(at + step * beat, bass(notes[0], ((steps[i + 1] ?? 4) - step) * beat), i ? 0.2 : 0.3));
    pattern.forEach((note, step) => {
      if (note < 0) return;
      const f = notes[note % 5] * 2 ** Math.floor(note / 5);
      mix.add(at + step * beat / 2 + chance() * 0.01, harp(f), level * (0.8 + 0.3 * chance()), 0.08 * step - 0.3);
    });
  });
}

// Eighths of a bar: "o" a drum, "x" a loud rattle, "." a quiet one.
function drum(mix, beat, bars, pattern, firstBar = 0) {
  for (let bar = firstBar; bar < firstBar + bars; bar++) {
    [...pattern].forEach((sign, step) => {
      const at = (bar * 8 + step) * beat / 2;
      if (sign === 'o') mix.add(at, thump(110, 52, 0.22), 0.2);
      mix.add(at + 0.004, air(3500, 9000, 0.09, 0.025), sign === 'x' ? 0.06 : 0.025, 0.3);
    });
  }
}

// Among flowers and monsters: light on its feet. It ends, and the next piece begins after a pause.
export function vale() {
  const beat = 60 / 96;
  const verse = ['C', 'Am', 'F', 'G', 'C', 'Am', 'Dm', 'G'], chorus = ['F', 'G', 'Em', 'Am', 'F', 'G', 'C', 'G'];
  const rest = ['Am', 'F', 'C', 'G', 'Am', 'F', 'Dm', 'G'];
  const names = [...verse, ...verse, ...chorus, ...rest, ...verse, ...chorus, ...verse.slice(0, 6), 'G', 'C'];
  const theme = [
    'E5 . G5 . A5 . G5 E5', 'C5 . E5 . D5 . C5 .', 'A4 . C5 . D5 . E5 C5', 'D5 . . . G4 . A4 .',
    'E5 . G5 . C6 . A5 G5', 'E5 . G5 . E5 D5 C5 .', 'D5 . E5 D5 C5 . A4 .', 'G4 . A4 C5 D5 . . .',
  ];
  const song = [
    'C6 . . A5 G5 . A5 .', 'G5 . . E5 D5 . . .', 'E5 . G5 . A5 . G5 .', 'E5 . . . C5 . D5 .',
    'A5 . . G5 A5 . C6 .', 'D6 . . . C6 . A5 .', 'G5 . E5 . G5 . A5 .', 'D5 . . . . . - -',
  ];
  const mix = new Mix(names.length * 4 * beat + 4, { peak: 0.25 });
  accompany(mix, beat, names, { pattern: [2, -1, 3, 4, -1, 3, 7, 4], level: 0.1 });
  play(mix, beat, 0, theme, kalimba, 0.42, 0.1);
  play(mix, beat, 8, theme, kalimba, 0.36, 0.1);
  play(mix, beat, 8, [
    'G5 . . . E5 . . .', 'E5 . . . C5 . . .', 'A5 . . . G5 . . .', 'D5 . . . . . - -',
    'G5 . . . E5 . . .', 'C5 . . . E5 . . .', 'A5 . . . G5 . E5 .', 'D5 . . . . . - -',
  ], flute, 0.1, -0.3);
  play(mix, beat, 16, song, flute, 0.16, -0.15);
  play(mix, beat, 16, [
    '- - - - - - C6 A5', '- - - - G5 . D5 .', '- - - - - - - -', '- - - - E5 . G5 .',
    '- - - - - - C6 A5', '- - - - - - - -', '- - - - - - - -', '- - - - G4 A4 C5 D5',
  ], kalimba, 0.26, 0.3);
  play(mix, beat, 24, [
    'E5 . . . A5 . . .', 'G5 . . . C5 . . .', 'E5 . . . G5 . . .', 'D5 . . . . . - -',
    'C5 . . . E5 . . .', 'A5 . . . G5 . . .', 'F5 . . . A5 . . .', 'G5 . . . . . - -',
  ], bell, 0.16, 0.15);
  play(mix, beat, 32, theme, flute, 0.15, -0.15);
  play(mix, beat, 32, [
    '- - - - C5 E5 G5 -', '- - - - A4 C5 E5 -', '- - - - A4 C5 F5 -', '- - - - B4 D5 G5 -',
    '- - - - C5 E5 G5 -', '- - - - A4 C5 E5 -', '- - - - A4 D5 F5 -', '- - - - B4 D5 G5 -',
  ], kalimba, 0.22, 0.3);
  play(mix, beat, 40, song, kalimba, 0.36, 0.1);
  play(mix, beat, 48, [...theme.slice(0, 6), 'D5 . E5 D5 B4 . D5 .', 'C5 . . . . . . .'], kalimba, 0.34, 0.1);
  drum(mix, beat, 24, 'ox.xox.x');
  drum(mix, beat, 16, 'ox.xox.x', 32);
  mix.reverberate(0.22, 0.5);
  return mix;
}

// By the water, when the day is long: harp and flute, and nobody hurries.
export function brook() {
  const beat = 60 / 80;
  const verse = ['F', 'C', 'G', 'Am', 'F', 'C', 'Dm', 'G'], turn = ['Am', 'Em', 'F', 'C', 'Dm', 'Am', 'F', 'G'];
  const names = [...verse, ...verse, ...turn, ...verse, ...turn, 'F', 'G', 'C', 'C'];
  const stream = [
    'A4 . C5 . F5 . E5 C5', 'G4 . . . E5 . D5 .', 'B4 . D5 . G5 . D5 .', 'C5 . . . A4 . - -',
    'A4 . C5 . F5 . G5 A5', 'G5 . . . E5 . C5 .', 'D5 . F5 . E5 . D5 .', 'G4 . . . . . - -',
  ];
  const bank = [
    'E5 . . . C5 . E5 .', 'G5 . . . B4 . . .', 'A5 . G5 . F5 . C5 .', 'E5 . . . . . - -',
    'F5 . . . A5 . F5 .', 'E5 . . . C5 . . .', 'A4 . C5 . F5 . A5 .', 'G5 . . . . . - -',
  ];
  const mix = new Mix(names.length * 4 * beat + 4, { peak: 0.25 });
  accompany(mix, beat, names, { pattern: [1, 3, 7, 4, 8, 4, 7, 3], level: 0.12 });
  play(mix, beat, 4, stream.slice(4), flute, 0.13, -0.15);
  play(mix, beat, 8, stream, flute, 0.15, -0.15);
  play(mix, beat, 16, bank, kalimba, 0.34, 0.15);
  play(mix, beat, 24, stream, kalimba, 0.34, 0.1);
  play(mix, beat, 24, [
    'C6 . . . - - - -', 'G5 . . . - - - -', 'D6 . . . - - - -', 'A5 . . . - - - -',
    'C6 . . . - - - -', 'E6 . . . - - - -', 'D6 . . . - - - -', 'B5 . . . - - - -',
  ], bell, 0.09, 0.35);
  play(mix, beat, 32, bank, flute, 0.15, -0.15);
  play(mix, beat, 40, ['A4 . C5 . F5 . E5 D5', 'D5 . . . B4 . D5 .', 'C5 . . . . . . .'], kalimba, 0.32, 0.1);
  mix.reverberate(0.24, 0.65);
  return mix;
}

// An evening by the window: slow harp and single bells.
export function evening() {
  const beat = 60 / 70, names = [
    'G', 'Em', 'C', 'D', 'G', 'Bm', 'C', 'D', 'Em', 'C', 'G', 'D', 'Em', 'C', 'Am', 'D',
  ];
  const mix = new Mix(names.length * 4 * beat, { peak: 0.25, loop: true });
  accompany(mix, beat, names, { pattern: [1, 7, 8, 9, 12, 9, 8, 7], level: 0.14 });
  play(mix, beat, 0, [
    'B4 . . . D5 . . .', 'G5 . . . E5 . D5 .', 'E5 . . . G5 . . .', 'D5 . . . . . A4 .',
    'B4 . . . D5 . . .', 'D5 . . . B4 . . .', 'G4 . A4 . B4 . D5 .', 'A4 . . . . . . .',
  ], bell, 0.2, 0.15);
  play(mix, beat, 8, [
    'G5 . . . B5 . . .', 'A5 . G5 . E5 . . .', 'D5 . . . G5 . . .', 'A5 . . . . . D5 .',
    'G5 . . . E5 . . .', 'E5 . D5 . B4 . . .', 'A4 . . . C5 . E5 .', 'D5 . . . . . - -',
  ], flute, 0.12, -0.1);
  mix.reverberate(0.17, 0.75);
  return mix;
}

// Against something large.
export function fight() {
  const beat = 60 / 116, names = [
    'Am', 'Am', 'F', 'G', 'Am', 'Am', 'F', 'Em', 'F', 'G', 'Am', 'C', 'F', 'G', 'Am', 'Em',
  ];
  const mix = new Mix(names.length * 4 * beat, { peak: 0.25, loop: true });
  accompany(mix, beat, names, { pattern: [2, 3, 4, 3, 7, 4, 3, 4], level: 0.1, driven: true });
  play(mix, beat, 0, [
    'A4 . . C5 D5 . E5 .', 'D5 . C5 . A4 . . .', 'C5 . . D5 E5 . G5 .', 'D5 . . . - - G4 A4',
    'A4 . . C5 D5 . E5 .', 'G5 . E5 . D5 . C5 .', 'A4 . C5 . D5 . C5 .', 'E5 . . . . . - -',
  ], kalimba, 0.4, 0.1);
  play(mix, beat, 8, [
    'A5 . . G5 E5 . . .', 'D5 . E5 . G5 . . .', 'E5 . . D5 C5 . A4 .', 'G4 . C5 . E5 . . .',
    'A5 . . G5 A5 . C6 .', 'D6 . . . G5 . A5 .', 'E5 . . . C5 . D5 .', 'E5 . . . . . - -',
  ], flute, 0.17, -0.1);
  drum(mix, beat, names.length, 'o.xoo.xo');
  mix.reverberate(0.18, 0.45);
  return mix;
}

// Banners on the move: a steady march, calm enough for a long campaign.
export function war() {
  const beat = 60 / 104, names = [
    'Em', 'Em', 'C', 'D', 'Em', 'G', 'Am', 'Bm', 'C', 'G', 'D', 'Em',
    'C', 'G', 'Am', 'Bm', 'Em', 'C', 'G', 'D', 'Em', 'C', 'D', 'Bm',
  ];
  const call = [
    'E4 . . G4 B4 . B4 .', 'A4 . G4 A4 B4 . . .', 'E5 . . D5 C5 . G4 .', 'A4 . . . - - D4 .',
    'E4 . . G4 B4 . E5 .', 'D5 . B4 D5 G5 . . .', 'E5 . D5 C5 A4 . C5 .', 'B4 . . . . . - -',
  ];
  const mix = new Mix(names.length * 4 * beat, { peak: 0.25, loop: true });
  accompany(mix, beat, names, { pattern: [1, -1, 2, 2, 3, -1, 2, 4], level: 0.1, driven: true });
  play(mix, beat, 0, call, flute, 0.2, -0.1);
  play(mix, beat, 8, [
    'G5 . . E5 C5 . E5 .', 'D5 . . B4 G4 . B4 .', 'A4 . D5 . F#5 . A5 .', 'G5 . . . E5 . . .',
    'G5 . . E5 C5 . E5 G5', 'B5 . . A5 G5 . D5 .', 'E5 . A5 . E5 . C5 .', 'B4 . . . . . - -',
  ], kalimba, 0.38, 0.15);
  play(mix, beat, 16, [
    'B4 . . . E5 . . .', 'G5 . . . E5 . . .', 'D5 . . . B4 . D5 .', 'A4 . . . . . - -',
    'B4 . . . E5 . G5 .', 'E5 . . . C5 . . .', 'D5 . . . F#5 . . .', 'B4 . . . . . - -',
  ], flute, 0.15, -0.2);
  play(mix, beat, 16, [
    '- - E6 - - - B5 -', '- - C6 - - - G5 -', '- - D6 - - - B5 -', '- - A5 - D6 - - -',
  ], bell, 0.1, 0.3);
  drum(mix, beat, names.length, 'o.xxo.x.');
  mix.reverberate(0.2, 0.55);
  return mix;
}
