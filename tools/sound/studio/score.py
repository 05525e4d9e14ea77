"""
Reads a score. Its language is told in assets/sound/source/README.md: notes are written as in ABC, accompaniments as figures
that walk through the chords.
"""
import re
from fractions import Fraction
from typing import NamedTuple

from . import harmony
from .tone import key as keyof

SHARPS = {"C": "", "G": "F", "D": "FC", "A": "FCG", "E": "FCGD", "B": "FCGDA"}
FLATS = {"F": "B", "Bb": "BE", "Eb": "BEA", "Ab": "BEAD"}
DYNAMICS = {"pp": .5, "p": .62, "mp": .74, "mf": .86, "f": 1., "ff": 1.12}
DRUMS = {"t": 81, "T": 80, "s": 82, "w": 76, "W": 77, "b": 36, "r": 37, "h": 42, "j": 54, "m": 70, "c": 62, "C": 64, "g": 83, "x": 75}
NOTE = re.compile(r"!(\w+)!|([_^=]?)([A-Ga-g])([,']*)([\d/]*)(-?)|(z)([\d/]*)|(~?)\[([^]]*)\]([\d/]*)(-?)|\s+")


class Part(NamedTuple):
    """`level` is in decibels, `side` from -1 to 1, `far` how much of the room is heard."""
    name: str
    instrument: str
    level: float = 0
    side: float = 0
    far: float = .3
    voices: int = 3
    low: int = 55
    high: int = 76


class Note(NamedTuple):
    """Start and length in quarters."""
    start: Fraction
    length: Fraction
    key: int
    strength: float
    chord_end: Fraction
    written: bool


def length(text):
    """The length behind a note: '3', '/2', '3/2', '/'."""
    above, slash, below = re.fullmatch(r"(\d*)(/?)(\d*)", text).groups()
    return Fraction(int(above or 1), int(below or 2) if slash else 1)


class Score:
    """One piece: its parts, and every note with its place in quarters."""

    def __init__(self, path):
        self.path = path
        self.parts, self.figures, sections, order = {}, {}, {}, []
        self.tempo, self.meter, self.beat, self.unit = 80, Fraction(4), Fraction(1), Fraction(1, 2)
        self.signs, self.room = {}, 2.4
        section = None
        for line in path.read_text("utf-8").splitlines():
            line = line.split("%")[0].rstrip()
            if not line:
                continue
            word, _, rest = line.strip().partition(" ")
            if line[0] != " " and word.endswith(":"):
                section = sections[word[:-1]] = {"": rest.split()}
            elif line[0] == " ":
                section[word] = section.get(word, "") + " " + rest
            elif word == "part":
                self.add_part(rest)
            elif word == "figure":
                name, _, steps = rest.partition(" ")
                self.figures[name] = [bar.split() for bar in steps.split("|")]
            elif word == "play":
                order += rest.split()
            else:
                self.set(word, rest)

        self.notes = {name: [] for name in self.parts}
        self.bars, self.chords, self.last = [], [], {}
        for name in order:
            self.add(name, sections[name])

    def set(self, word, value):
        if word == "tempo":
            self.tempo = float(value)
        elif word == "room":
            self.room = float(value)
        elif word == "meter":
            above, below = value.split("/")
            self.meter = Fraction(int(above) * 4, int(below))
            # Six eighths are felt in two.
            self.beat = Fraction(3, 2) if below == "8" else Fraction(1)
        elif word == "key":
            self.signs = dict.fromkeys(SHARPS.get(value, ""), 1) | dict.fromkeys(FLATS.get(value, ""), -1)
        else:
            raise ValueError(f"{self.path.name}: what is '{word}'?")

    def add_part(self, text):
        name, _, rest = text.partition(" ")
        instrument, *options = (word.strip() for word in rest.split(","))
        values = dict(option.split() for option in options)
        if "range" in values:
            values["low"], values["high"] = map(keyof, values.pop("range").split("-"))
        self.parts[name] = Part(name, instrument, **{
            option: int(value) if option in ("voices", "low", "high") else float(value) for option, value in values.items()})

    def add(self, name, section):
        start = sum((bar.length for bar in self.bars), Fraction(0))
        options = dict(option.split("=") for option in section[""])
        chords = self.harmony(start, section["chords"], name)
        count = len(chords)
        for i in range(count):
            # A section may slow down towards its end.
            left = count - 1 - i
            slow = float(options.get("ease", 0)) * (1 if left == 0 else .4 if left == 1 else 0)
            self.bars.append(Bar(name, i + 1, self.meter, float(options.get("tempo", self.tempo)) * (1 - slow)))
        self.chords += [chord for bar in chords for chord in bar]
        for part, text in section.items():
            if part not in ("", "chords"):
                self.line(self.parts[part], start, chords, text, f"{self.path.name}, section {name}, {part}")

    def harmony(self, start, text, name):
        bars = []
        for i, bar in enumerate(text.split("|")):
            at = start + i * self.meter
            symbols = [symbol.partition(":") for symbol in bar.split()]
            if not symbols:
                raise ValueError(f"{self.path.name}, section {name}: bar {i + 1} has no chord")
            chords = []
            for symbol, _, beats in symbols:
                end = at + (Fraction(beats) if beats else self.meter / len(symbols))
                chords.append((at, end, symbol))
                at = end
            if at != start + (i + 1) * self.meter:
                raise ValueError(f"{self.path.name}, section {name}: the chords of bar {i + 1} don't fill it")
            bars.append(chords)
        return bars

    def line(self, part, start, chords, text, where):
        bars = []
        for bar in text.split("|"):
            bar, _, times = bar.strip().partition("*") if "@" in bar else (bar.strip(), "", "")
            bars += [bar] * int(times or 1)
        if len(bars) == 1 and "@" in bars[0]:
            bars *= len(chords)
        if len(bars) != len(chords):
            raise ValueError(f"{where}: {len(bars)} bars for {len(chords)} of chords")

        strength, tied = DYNAMICS["mf"], {}
        for i, bar in enumerate(bars):
            at = start + i * self.meter
            for mark in re.findall(r"!(\w+)!", bar):
                strength = DYNAMICS[mark]
            if "@" in bar:
                self.figure(part, at, chords[i], self.figures[bar[bar.index("@") + 1:].split()[0]], i, strength)
            else:
                end = self.written(part, at, chords[i], bar, strength, tied, f"{where}, bar {i + 1}")
                if end != at + self.meter:
                    raise ValueError(f"{where}, bar {i + 1}: {end - at} quarters instead of {self.meter}")

    def written(self, part, at, chords, bar, strength, tied, where):
        place = 0
        while place < len(bar):
            match = NOTE.match(bar, place)
            if not match:
                raise ValueError(f"{where}: can't read '{bar[place:]}'")
            place = match.end()
            _, sign, letter, octave, long, tie, rest, pause, roll, many, longs, ties = match.groups()
            if not (letter or rest or many):
                continue
            lasts = length(long or pause or longs or "") * self.unit
            keys = [] if rest else [self.key(*note) for note in re.findall(r"([_^=]?)([A-Ga-g])([,']*)", many)] if many else [
                self.key(sign, letter, octave)]
            for i, key in enumerate(sorted(keys)):
                if key in tied:
                    note = self.notes[part.name].pop(tied.pop(key))
                    self.notes[part.name].append(note._replace(length=note.length + lasts))
                else:
                    self.notes[part.name].append(Note(
                        at + (Fraction(i, 24) if roll else 0), lasts, key, strength, self.chord_end(chords, at + lasts), True))
                if tie or ties:
                    tied[key] = len(self.notes[part.name]) - 1
            at += lasts
        return at

    def key(self, sign, letter, octave):
        shift = {"^": 1, "_": -1, "=": 0}.get(sign, self.signs.get(letter.upper(), 0))
        key = 60 + harmony.STEPS[letter.upper()] + 12 * letter.islower() + shift
        return key + 12 * (octave.count("'") - octave.count(","))

    @staticmethod
    def chord_end(chords, at):
        return next((end for _, end, _ in chords if end >= at), at)

    def figure(self, part, at, chords, bars, index, strength):
        """
        Walks through the chord: 0 is the bass, 1 the lowest voice, 4+5 two at once, '.' is silent. '-' holds on,
        but moves with the harmony.
        """
        steps = bars[index % len(bars)]
        each = self.meter / len(steps)
        last, held = ".", []
        for i, step in enumerate(steps):
            start = at + i * each
            begin, end, symbol = next(chord for chord in chords if chord[0] <= start < chord[1])
            if step == "-":
                if start != begin:
                    for place in held:
                        note = self.notes[part.name][place]
                        self.notes[part.name][place] = note._replace(length=note.length + each)
                    continue
                step = last
            last, held = step, []
            if step == ".":
                continue
            soft = step.endswith("'")
            for number, word in enumerate(step.strip("'~").split("+")):
                key = DRUMS[word] if part.instrument == "drums" else self.pick(part, symbol, begin, int(word))
                late = Fraction(number, 24) if step.startswith("~") else 0
                held.append(len(self.notes[part.name]))
                self.notes[part.name].append(Note(start + late, each, key, strength * (.75 if soft else 1), end, False))

    def pick(self, part, symbol, begin, step):
        """The key of a step, after every voice of the part has moved to this chord."""
        now = self.last.get(part.name)
        if not now or now[0] != (begin, symbol):
            voices = harmony.voicing(symbol, now and now[1], part.voices, part.low, part.high)
            deep = harmony.bass(symbol, now and now[2], max(28, part.low - 19), part.low + 2)
            now = self.last[part.name] = (begin, symbol), voices, deep
        if step == 0:
            return now[2]
        octave, voice = divmod(step - 1, part.voices)
        return now[1][voice] + 12 * octave


class Bar(NamedTuple):
    section: str
    number: int
    length: Fraction
    tempo: float
