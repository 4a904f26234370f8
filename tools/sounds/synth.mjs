// Instruments, a room for them, and files.
import { spawnSync } from 'node:child_process';

export const RATE = 44100;
const samplesIn = seconds => Math.round(seconds * RATE);

// "A4" is 440 Hz.
export function pitch(note) {
  const [, letter, sharp, octave] = /^([A-G])(#?)(\d)$/.exec(note);
  const half = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 }[letter] + (sharp ? 1 : 0);
  return 440 * 2 ** ((half - 9) / 12 + Number(octave) - 4);
}

// The same numbers for the same sound.
let state;
export function chance() {
  state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
  return state / 2 ** 32;
}

const largest = samples => samples.reduce((most, each) => Math.max(most, Math.abs(each)), 0);

export function fade(samples, attack, release) {
  const rise = samplesIn(attack), fall = samplesIn(release), count = samples.length;
  for (let i = 0; i < rise && i < count; i++) samples[i] *= Math.sin((Math.PI / 2) * (i / rise)) ** 2;
  for (let i = 0; i < fall && i < count; i++) samples[count - 1 - i] *= i / fall;
  return samples;
}

// Sine waves, each [multiple of the frequency, level, seconds in which it falls to a third].
function tone(frequency, seconds, { partials, attack = 0.003, release = 0.05, vibrato = 0 }) {
  const samples = new Float32Array(samplesIn(seconds));
  for (const [multiple, level, decay = 1e9] of partials) {
    const step = (2 * Math.PI * frequency * multiple) / RATE;
    if (step > 2) continue;
    const keep = Math.exp(-1 / (decay * RATE));
    let phase = 0, loud = level;
    for (let i = 0; i < samples.length; i++, loud *= keep) {
      const late = Math.min(1, i / (0.4 * RATE));
      phase += step * (1 + vibrato * late * Math.sin((2 * Math.PI * 5.2 * i) / RATE));
      samples[i] += loud * Math.sin(phase);
    }
  }
  return fade(samples, attack, release);
}

// Low notes of struck things ring longer.
const ring = frequency => Math.sqrt(440 / frequency);

export const kalimba = (f, seconds = 1.6) => tone(f, seconds, {
  partials: [[1, 1, 0.42 * ring(f)], [2, 0.3, 0.24], [3, 0.2, 0.15], [5.4, 0.16, 0.05], [8.9, 0.07, 0.02]],
});
export const harp = (f, seconds = 2.2) => tone(f, seconds, {
  partials: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10].map(n => [n, n ** -1.4, (0.8 * ring(f)) / n ** 0.6]), attack: 0.004,
});
export const bell = (f, seconds = 1.8) => tone(f, seconds, {
  partials: [[1, 1, 0.5], [2, 0.25, 0.3], [2.76, 0.25, 0.2], [5.4, 0.12, 0.08]], attack: 0.002,
});
export const flute = (f, seconds) => tone(f, seconds + 0.15, {
  partials: [[1, 1], [2, 0.4], [3, 0.22], [4, 0.09], [5, 0.05]], attack: 0.08, release: 0.22, vibrato: 0.004,
});
export const strings = (f, seconds) => tone(f, seconds + 1.2, {
  partials: [1, 2, 3, 4, 5, 6, 7, 8].flatMap(n => [[n * 0.9985, n ** -1.3], [n * 1.0015, n ** -1.3]]),
  attack: 0.9, release: 1.6,
});
export const bass = (f, seconds) => tone(f, seconds, {
  partials: [[1, 1, 0.9], [2, 0.6, 0.6], [3, 0.3, 0.35], [4, 0.15, 0.2]], attack: 0.01, release: 0.12,
});

// Noise between two frequencies that falls to a third within `decay` seconds.
export function air(low, high, seconds, decay = 1e9, attack = 0.002) {
  const samples = new Float32Array(samplesIn(seconds));
  const soften = 1 - Math.exp((-2 * Math.PI * high) / RATE);
  const thin = 1 - Math.exp((-2 * Math.PI * low) / RATE);
  let smooth = 0, smoother = 0, slow = 0;
  for (let i = 0; i < samples.length; i++) {
    smooth += soften * (chance() * 2 - 1 - smooth);
    smoother += soften * (smooth - smoother);
    slow += thin * (smoother - slow);
    samples[i] = (smoother - slow) * Math.exp(-i / (decay * RATE));
  }
  const most = largest(samples);
  return fade(samples.map(each => each / most), attack, seconds / 4);
}

// A soft blow: a note that drops at once.
export function thump(from, to, seconds) {
  const samples = new Float32Array(samplesIn(seconds));
  let phase = 0;
  for (let i = 0; i < samples.length; i++) {
    const t = i / RATE;
    phase += (2 * Math.PI * (to + (from - to) * Math.exp(-t / 0.025))) / RATE;
    samples[i] = Math.sin(phase) * Math.exp((-4 * t) / seconds);
  }
  return fade(samples, 0.002, 0.02);
}

// Two channels, whose loudest sample is `peak` of what can be. In a loop, what sounds beyond the end
// goes on at the beginning.
export class Mix {
  constructor(seconds, { peak, loop = false }) {
    state = 1;
    this.peak = peak;
    this.loop = loop;
    this.sides = [0, 1].map(() => new Float32Array(samplesIn(seconds)));
  }
  // `pan` goes from -1, left, to 1.
  add(at, samples, level, pan = 0) {
    const start = samplesIn(at), turn = ((pan + 1) * Math.PI) / 4;
    [Math.cos(turn), Math.sin(turn)].forEach((share, side) => {
      const into = this.sides[side];
      for (let i = 0; i < samples.length; i++) {
        let to = start + i;
        if (to >= into.length) {
          if (!this.loop) break;
          to %= into.length;
        }
        into[to] += samples[i] * level * share;
      }
    });
  }

  // Puts everything into a room; `size` goes from 0 to 1.
  reverberate(amount, size = 0.6) {
    const input = this.sides[0].map((left, i) => (left + this.sides[1][i]) / 2);
    this.sides = this.sides.map((dry, side) => {
      let wet = new Float32Array(input.length);
      for (const delay of [1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617])
        wet = this.#echo(input, wet, delay + side * 23, 0.68 + size * 0.26);
      for (const delay of [556, 441, 341, 225]) wet = this.#diffuse(wet, delay + side * 23);
      return dry.map((each, i) => each + wet[i] * amount * 0.2);
    });
  }
  // A loop goes round twice, so that it begins in the echo of its end.
  #rounds(count) {
    return this.loop ? count * 2 : count;
  }
  #echo(input, sum, delay, keep) {
    const line = new Float32Array(delay);
    let dull = 0;
    for (let n = 0, at = 0; n < this.#rounds(input.length); n++, at = (at + 1) % delay) {
      const i = n % input.length, out = line[at];
      dull += 0.55 * (out - dull);
      line[at] = input[i] + dull * keep;
      if (n >= this.#rounds(input.length) - input.length) sum[i] += out;
    }
    return sum;
  }
  #diffuse(input, delay) {
    const line = new Float32Array(delay), output = new Float32Array(input.length);
    for (let n = 0, at = 0; n < this.#rounds(input.length); n++, at = (at + 1) % delay) {
      const i = n % input.length, out = line[at];
      line[at] = input[i] + out / 2;
      output[i] = out - input[i];
    }
    return output;
  }

  save(file) {
    const factor = (this.peak * 32767) / Math.max(...this.sides.map(largest));
    const data = Buffer.alloc(this.sides[0].length * 4);
    this.sides.forEach((side, n) =>
      side.forEach((each, i) => data.writeInt16LE(Math.round(each * factor), i * 4 + n * 2)));
    const options = ['-Q', '-r', '-B', 16, '-C', 2, '-R', RATE, '-s', 1, '-q', 1, '-o', file, '-'];
    const { status, error } = spawnSync('oggenc', options.map(String), { input: data, stdio: ['pipe', 2, 2] });
    if (status !== 0) throw error ?? new Error(`${file} was not written`);
  }
}
