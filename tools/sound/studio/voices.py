"""
Wordless voices: each person hums in a way of his own until there are recordings. A hum is a throat (overtones of one note) behind
a mouth (four resonances that move from vowel to vowel). Nobody says a word, so everybody can be understood.
"""
from typing import NamedTuple

import numpy as np

from .tone import RATE, hertz, key, noise, time

# The resonances of a man's mouth in hertz; m and n are closed lips and a closed tongue.
VOWELS = {
    "a": (730, 1090, 2440, 3400), "o": (500, 860, 2410, 3300), "u": (320, 800, 2300, 3300), "e": (480, 1750, 2450, 3400),
    "i": (300, 2100, 2850, 3500), "y": (320, 1650, 2250, 3300), "ə": (500, 1400, 2400, 3400), "m": (250, 1000, 2200, 3200),
    "n": (260, 1400, 2300, 3200),
}
WIDTHS = (70, 95, 140, 200)


class Person(NamedTuple):
    """`size` below 1 is a small mouth, `dark` how quickly overtones fade, `air` the breath in the voice."""
    note: str
    size: float
    dark: float
    air: float
    pace: float
    first: str
    second: str
    call: str
    waver: float = .15


# A hum is syllables with their distance from the person's note in semitones, gliding from one to the next:
# "m0 o3 o2" begins on the note with closed lips, opens a third above it and sinks a little.
PEOPLE = {
    "SKBoy001": Person("b2", 1.02, 1.25, .10, 1.0, "m0 o2 u0", "m0 u-2 o3", "o0 a5 a7"),            # a ferryman: level as water
    "SKBoy002": Person("d3", .98, 1.0, .06, .8, "m0 a4 a2", "n2 a0 e5", "a0 a7 e9"),                 # a cook: open, tasting
    "SKBoy003": Person("f#2", 1.12, 1.35, .08, 1.25, "m0 m0 o-2", "m-1 o2 o0", "o0 o5 a5"),          # a builder: slow and low
    "SKBoy004": Person("e3", .95, .95, .08, .7, "n0 i4 e2 i7", "e5 i2 e4", "e0 i7 i12"),             # a kite maker: bets on every note
    "SKBoy005": Person("c#3", 1.0, 1.3, .12, .95, "m0 ə0 ə0", "m0 ə0 u-3", "u0 o5 o7"),              # a diver: reports, evenly
    "SKBoy006": Person("a2", 1.05, 1.5, .30, 1.15, "m3 u0 m-2", "m0 u3 u2", "u0 o3 o7"),             # a night watchman: nearly a whisper
    "SKBoy007": Person("c3", 1.0, 1.1, .08, .95, "m0 m2 a4", "m4 a2 m0", "a0 a4 a7"),                # a beekeeper: hums anyway
    "SKBoy008": Person("g2", 1.1, 1.2, .14, 1.1, "m0 ə3 o1 u-2", "ə0 m2 o5", "o0 ə5 a7"),            # a mapmaker: wanders off
    "SKBoy009": Person("f3", .94, 1.45, .32, 1.1, "m0 u2 m0", "u2 m0 u-3", "u0 u5 o4"),              # an apprentice: sleepy, whispering
    "SKBoy010": Person("b2", 1.0, 1.1, .07, 1.0, "m0 y4 o2 o0", "n0 e2 y-1", "e0 a5 o7"),            # a letter writer: perfect manners
    "GG001": Person("b3", .84, 1.1, .08, .85, "m0 e3 a2", "m2 a0 e5", "a0 a5 e9"),                   # she: curious, dry
    "MUMU": Person("a4", .62, .85, .05, .55, "n0 i5 i2 i7", "m0 e4 i9", "i0 i7 i12", .3),            # the ribbon marker: a squeak
    "NPCYAN01": Person("g#2", 1.06, 1.3, .16, 1.15, "m2 o0 u-1", "m0 ə2 o-3", "o0 o3 u2"),           # the copyist: courteous, tired
    "NPCBANJ1": Person("e5", .58, 1.2, .35, .7, "u0 i5 i3", "u0 i5 i5", "u0 i7 i5", .4),             # half a sentence: never ends
    "NPCDENG1": Person("g3", .9, .95, .2, .95, "n2 ə0 a-3", "m0 a2 ə0", "a0 a4 a5", .45),            # the lamplighter: 71, warm, a little rough
    "NPCPUDO1": Person("d4", .82, .9, .07, .5, "e0 i4 a5 e9", "n0 a7 i5", "a0 i9 i12"),              # the postwoman: faster than her hat
}
FIGHTERS = ("GG001", *(f"SKBoy{number:03}" for number in range(1, 9)))


def syllables(text):
    return [(part[0], int(part[1:])) for part in text.split()]


def murmur(person, text, strength=0., seed=1):
    """`strength` 0 is a mumble, 1 a call."""
    parts = syllables(text)
    each = min(.2 * person.pace * (1.15 if strength else 1), .86 / (len(parts) + .9))
    length = each * (len(parts) + .9)
    t = time(length)
    # A syllable stands for two thirds of its time and glides into the next one for the rest.
    marks = [moment for i in range(len(parts)) for moment in (i * each + .02, (i + .62) * each)]
    marks[-1] = length

    def glide(values):
        return np.interp(t, marks, [value for value in values for _ in (0, 1)])

    dice = np.random.default_rng(seed)
    drift = np.interp(t, np.linspace(0, length, 14), dice.normal(0, .12, 14))
    waver = person.waver * np.sin(2 * np.pi * 5.3 * t) * np.clip(t / length * 2 - .5, 0, 1)
    fall = -1.2 * np.clip(t / length * 4 - 3, 0, 1)
    f0 = hertz(person.note) * 2 ** ((glide([step for _, step in parts]) + drift + waver + fall) / 12)
    phase = 2 * np.pi * np.cumsum(f0) / RATE
    mouth = [glide([VOWELS[vowel][i] for vowel, _ in parts]) / person.size for i in range(4)]
    closed = glide([.45 if vowel in "mn" else 1 for vowel, _ in parts])

    def resonance(f):
        gain = 0
        for i, (centre, width) in enumerate(zip(mouth, WIDTHS)):
            gain = gain + closed ** i / (1 + ((f - centre) / (width / person.size)) ** 2) * (1, .6, .3, .16)[i]
        return gain + .02

    throat = 0
    for n in range(1, int(5200 / f0.min()) + 1):
        f = n * f0
        throat = throat + n ** -(person.dark - .35 * strength) * resonance(f) * np.sin(n * phase + n * n * .7) * np.clip((5200 - f) / 1500, 0, 1)
    air = sum(noise(length, centre * .8, centre * 1.25, seed + i, 0) * share for i, (centre, share) in enumerate(
        zip((mouth[0].mean(), mouth[1].mean(), mouth[2].mean()), (.5, .7, .4))))
    voice = throat / np.abs(throat).max() + person.air * .5 * air * closed

    # Each syllable has its own breath; the last one fades.
    pulse = np.interp(t, [moment for i in range(len(parts)) for moment in (i * each, (i + .3) * each, (i + .95) * each)] + [length],
                      [level for i in range(len(parts)) for level in (.4, 1, .45)] + [0])
    rise = np.clip(t / (.05 - .02 * strength), 0, 1)
    end = np.clip((length - t) / (each * .9), 0, 1)
    return voice * closed ** .5 * pulse * (.5 - .5 * np.cos(np.pi * rise)) * (.5 - .5 * np.cos(np.pi * end))


def clips(code):
    """What a person needs: name, samples, loudness, and the seconds it lasts in all (none: as long as the voice)."""
    person = PEOPLE[code]
    one, two = murmur(person, person.first, seed=3), murmur(person, person.second, seed=4)
    yield f"{code}_talk", one, -18, None
    yield f"{code}_talk2", two, -18, None
    if not code.startswith("NPC"):
        # A daily line closes with its clip, so silence leaves the time to read it.
        yield f"{code}_daily", one, -18, 3
        yield f"{code}_daily2", two, -18, 3
    if code in FIGHTERS:
        yield f"{code}_cutin", murmur(person, person.call, 1, seed=5), -15.5, None
