"""Chords, and the shortest way from one to the next."""
import functools
import itertools
import re

STEPS = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}
KINDS = {
    "": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "maj7": (0, 4, 7, 11), "m7": (0, 3, 7, 10), "6": (0, 4, 7, 9),
    "m6": (0, 3, 7, 9), "sus4": (0, 5, 7), "sus2": (0, 2, 7), "7sus4": (0, 5, 7, 10), "add9": (0, 4, 7, 2), "madd9": (0, 3, 7, 2),
    "maj9": (0, 4, 11, 2), "m9": (0, 3, 10, 2), "9": (0, 4, 10, 2), "9sus4": (0, 5, 10, 2), "dim": (0, 3, 6), "dim7": (0, 3, 6, 9),
    "m7b5": (0, 3, 6, 10), "aug": (0, 4, 8), "5": (0, 7),
}


def tone(name):
    return (STEPS[name[0]] + {"#": 1, "b": -1}.get(name[1:2], 0)) % 12


@functools.cache
def read(symbol):
    """Bass and tones of a chord as pitch classes, its root first: 'A7/C#' is 1, (9, 1, 4, 7)."""
    root, kind, bass = re.fullmatch(r"([A-G][#b]?)([^/]*)(?:/([A-G][#b]?))?", symbol).groups()
    tones = tuple((tone(root) + step) % 12 for step in KINDS[kind])
    return tone(bass or root), tones


def bass(symbol, last, low, high):
    """The bass note nearest to the last one, rather low than high."""
    wanted, _ = read(symbol)
    return min((key for key in range(low, high + 1) if key % 12 == wanted),
               key=lambda key: abs(key - (last or (low + high) / 2)) + .15 * (key - low))


@functools.cache
def voicing(symbol, last, count, low, high):
    """The keys of a chord in `count` voices that move as little as possible from the last ones."""
    lowest, tones = read(symbol)
    keys = [key for key in range(low, high + 1) if key % 12 in tones]
    # The third gives a chord its colour and the last tone its name; the fifth is missed least.
    vital = {tones[1], tones[-1]} if len(tones) > 3 else set(tones)

    def cost(voices):
        sounding = {key % 12 for key in voices}
        gaps = [upper - lower for lower, upper in zip(voices, voices[1:])]
        price = 12 * len(vital - sounding) if count >= len(vital) else 0
        price += 3 * (tones[0] not in sounding and lowest != tones[0])
        price += sum(6 for gap in gaps if gap < 3) + sum(gap - 7 for gap in gaps if gap > 7) + 8 * (gaps[:1] in ([1], [2]))
        price += 2 * sum(key % 12 == tones[1] for key in voices[1:]) * (sum(key % 12 == tones[1] for key in voices) > 1)
        if not last:
            return price + abs(sum(voices) / count - (low + high) / 2) * .5
        for (a, b), (c, d) in itertools.combinations(list(zip(last, voices)), 2):
            # Two voices that move side by side in fifths or octaves sound like one.
            price += 4 * (a != b and c - a == d - b and (d - b) % 12 in (0, 7))
        return price + sum(abs(new - old) for new, old in zip(voices, last)) + .12 * abs(sum(voices) / count - (low + high) / 2)

    return min(itertools.combinations(keys, count), key=cost)
