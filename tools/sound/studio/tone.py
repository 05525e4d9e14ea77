"""Sounds made of numbers: arrays of samples at 44.1 kHz, one channel, loudness settled later."""
import re

import numpy as np

RATE = 44100
STEPS = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}


def key(name):
    """The MIDI key of a note: 'a4' is 69, 'f#5' and 'gb5' are 78."""
    if isinstance(name, (int, float)):
        return name
    letter, sign, octave = re.fullmatch(r"([a-g])([#b]?)(-?\d)", name).groups()
    return 12 * (int(octave) + 1) + STEPS[letter] + {"": 0, "#": 1, "b": -1}[sign]


def hertz(name):
    return 440 * 2 ** ((key(name) - 69) / 12)


def time(length):
    return np.arange(int(length * RATE)) / RATE


def curve(length, *points):
    """Straight lines between (second, value) pairs."""
    return np.interp(time(length), *zip(*points))


def mix(*parts):
    """Lays sounds over each other; a pair (second, sound) starts later."""
    parts = [part if isinstance(part, tuple) else (0, part) for part in parts]
    starts = [int(start * RATE) for start, _ in parts]
    whole = np.zeros(max(start + len(sound) for start, (_, sound) in zip(starts, parts)))
    for start, (_, sound) in zip(starts, parts):
        whole[start:start + len(sound)] += sound
    return whole


def soften(sound, attack=0.004, release=0.02):
    """Rounds both ends, so that nothing clicks."""
    sound = sound.copy()
    for edge, width in ((slice(None), attack), (slice(None, None, -1), release)):
        count = min(len(sound), int(width * RATE))
        sound[edge][:count] *= 0.5 - 0.5 * np.cos(np.pi * np.arange(count) / max(count, 1))
    return sound


# Struck and plucked things are a few sine waves, each with its share and the seconds in which it fades to a third.
GLASS = ((1, 1, .42), (2.003, .22, .3), (3.01, .12, .16), (4.17, .10, .1), (5.43, .05, .06), (6.8, .03, .04))
TINE = ((1, 1, .3), (1.996, .12, .22), (3.98, .05, .12), (6.27, .10, .05), (9.1, .03, .025))
WOOD = ((1, 1, .055), (2.57, .35, .03), (4.9, .16, .016), (7.2, .05, .01))
KALIMBA = ((1, 1, .22), (2.0, .10, .12), (5.4, .09, .03), (8.9, .03, .015))
BOWL = ((1, 1, 1.1), (1.004, .5, 1.2), (2.71, .3, .6), (5.2, .12, .3), (8.3, .04, .12))


def strike(note, length, body=GLASS, softness=.003, strength=1, bend=0):
    """One struck note. `bend` is how many semitones it starts off its pitch before it settles."""
    t, base = time(length), hertz(note)
    glide = 2 ** (bend * np.exp(-t / .03) / 12)
    phase = 2 * np.pi * np.cumsum(base * glide) / RATE
    # Higher notes ring shorter, as on every instrument with bars.
    ring = np.clip((523 / base) ** .45, .35, 1.8)
    whole = sum(share * np.sin(ratio * phase) * np.exp(-t / (fade * ring))
                for ratio, share, fade in body if base * ratio < 15000)
    return strength * soften(whole, softness, length * .25)


def chord(notes, length, gap=0., body=GLASS, strength=1, **how):
    """Several notes, each `gap` seconds after the one before."""
    return mix(*((i * gap, strike(note, length, body, strength=strength, **how)) for i, note in enumerate(notes)))


def noise(length, low, high, seed=1, slope=.5):
    """Air between two frequencies with soft borders; `slope` darkens it."""
    count = int(length * RATE)
    spectrum = np.fft.rfft(np.random.default_rng(seed).standard_normal(count))
    f = np.fft.rfftfreq(count, 1 / RATE) + 1
    spectrum *= f ** -slope / np.sqrt(1 + (low / f) ** 6) / np.sqrt(1 + (f / high) ** 6)
    sound = np.fft.irfft(spectrum, count)
    return sound / (np.abs(sound).max() + 1e-9)


def breeze(length, path, width=.7, seed=2):
    """Air whose colour moves: `path` holds (second, hertz) pairs, `width` is in octaves."""
    centre = np.log2(curve(length, *path))
    sound = 0
    for band in np.arange(np.log2(90), np.log2(12000), .5):
        weight = np.exp(-.5 * ((centre - band) / width) ** 2)
        if weight.max() > .01:
            sound = sound + weight * noise(length, 2 ** (band - .3), 2 ** (band + .3), seed + int(band * 10))
    return sound / (np.abs(sound).max() + 1e-9)


def shape(sound, *points):
    return sound * curve(len(sound) / RATE + 1e-6, *points)[:len(sound)]


def swell(length, peak, sharpness=2.):
    """An envelope that grows to its peak and dies away, both rounded."""
    t = time(length)
    return np.where(t < peak, (t / peak) ** sharpness, np.clip((length - t) / (length - peak), 0, 1) ** sharpness)


def thump(note, length=.25, drop=7., strength=1):
    """A soft skin: the pitch falls by `drop` semitones while it dies."""
    t = time(length)
    phase = 2 * np.pi * np.cumsum(hertz(note) * 2 ** (drop * np.exp(-t / .035) / 12)) / RATE
    return strength * soften(np.sin(phase) * np.exp(-t / (length * .3)), .004, length * .3)


def drip(note, length=.16, rise=9., strength=1):
    """A drop of water: a short whistle that rises."""
    t = time(length)
    phase = 2 * np.pi * np.cumsum(hertz(note) * 2 ** (rise * (t / length) ** 1.6 / 12)) / RATE
    return strength * soften(np.sin(phase) * np.exp(-t / (length * .3)), .004, length * .4)


def grains(length, count, make, seed=3, gather=1.):
    """`count` small sounds strewn over the time; `gather` above 1 crowds them at the start."""
    dice = np.random.default_rng(seed)
    return mix(*((length * dice.random() ** gather, make(dice)) for _ in range(count)))


def paper(length=.2, seed=4, bright=5200, density=130):
    """A leaf that is turned: many tiny crackles in a soft rush."""
    crackle = grains(length * .85, max(4, int(length * density)), lambda dice: dice.uniform(.15, 1) * soften(
        noise(.006 + .012 * dice.random(), 1500, bright, int(dice.integers(1e6))), .001, .004), seed)
    rush = noise(length, 900, bright * .8, seed + 1) * swell(length, length * .35, 1.4)
    return mix(.5 * crackle * swell(len(crackle) / RATE + 1e-6, length * .4, .8)[:len(crackle)], .35 * rush)


def sparks(notes, length, count, seed=5, strength=.35, gather=1.):
    """Small high notes like dust in lamplight."""
    return grains(length, count, lambda dice: strike(
        notes[dice.integers(len(notes))], .5, TINE, strength=strength * dice.uniform(.4, 1)), seed, gather)


def embers(length, count, seed=6, gather=1.):
    return grains(length, count, lambda dice: dice.uniform(.1, 1) ** 2 * soften(
        noise(.004 + .012 * dice.random() ** 2, 700, 5000, int(dice.integers(1e6)), 1), .0008, .003), seed, gather)


def hum(note, length, breath=.1, vibrato=.12, seed=7):
    """A soft pipe: sine waves with a little air around them."""
    t = time(length)
    phase = 2 * np.pi * np.cumsum(hertz(note) * 2 ** (vibrato * np.sin(2 * np.pi * 5.2 * t) * np.clip(t * 3, 0, 1) / 12)) / RATE
    tone = np.sin(phase) + .22 * np.sin(2 * phase) + .09 * np.sin(3 * phase)
    return tone + breath * noise(length, hertz(note) * .9, hertz(note) * 3, seed) * 3
