"""Reads a score with a teacher's eye: what is out of reach, what rubs, what has no place in its chord."""
from . import harmony

REACH = {"clarinet": (50, 91), "flute": (60, 94), "recorder": (60, 98), "oboe": (58, 88), "bassoon": (34, 74), "horn": (41, 77), "cello": (36, 76),
         "violin": (55, 98), "strings": (36, 96), "slow strings": (36, 96), "tremolo": (40, 96), "pizzicato": (36, 93), "celesta": (48, 108),
         "music box": (55, 108), "glockenspiel": (72, 108), "harp": (28, 100), "guitar": (40, 83), "kalimba": (50, 96),
         "vibraphone": (53, 89), "marimba": (40, 96), "bass": (28, 62), "voices": (48, 79), "pan pipe": (57, 93), "dulcimer": (50, 88)}
NAMES = ("C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B")


def name(key):
    return f"{NAMES[key % 12]}{key // 12 - 1}"


def marks(score):
    """One line a remark. Sighs, passing notes and colours may stay; the rest is a slip."""
    def place(at):
        number = int(at // score.meter)
        bar = score.bars[number]
        return f"{bar.section} {bar.number}.{float(at % score.meter) + 1:g}"

    def chord(at):
        return next(symbol for begin, end, symbol in score.chords if begin <= at < end)

    notes = [(note, part) for part in score.parts.values() if part.instrument not in ("drums", "taiko") for note in score.notes[part.name]]
    for note, part in notes:
        low, high = REACH.get(part.instrument.split("+")[0], (21, 108))
        if not low <= note.key <= high:
            yield f"{place(note.start)} {part.name}: {name(note.key)} is out of reach"

    for part in score.parts.values():
        line = sorted(note for note in score.notes[part.name] if note.written)
        for note, following in zip(line, line[1:] + line[:1]):
            symbol = chord(note.start)
            bass, tones = harmony.read(symbol)
            if part.instrument != "drums" and note.start % score.beat == 0 and note.length >= 1 and note.key % 12 not in (*tones, bass):
                step = abs(following.key - note.key)
                if step > 2 or note.length > 2:
                    yield f"{place(note.start)} {part.name}: {name(note.key)} stands outside {symbol}"

    notes.sort(key=lambda pair: pair[0].start)
    for i, (note, part) in enumerate(notes):
        for other, partner in notes[i + 1:]:
            if other.start >= note.start + note.length:
                break
            together = min(note.start + note.length, other.start + other.length) - other.start
            gap = abs(note.key - other.key)
            symbol = chord(other.start)
            if together >= 1 and gap % 12 == 1 and gap < 26 and not {note.key % 12, other.key % 12} <= set(harmony.read(symbol)[1]):
                yield f"{place(other.start)} {part.name} {name(note.key)} rubs against {partner.name} {name(other.key)} ({symbol})"
