"""Plays a score: notes get their time and touch, parts their place in the room, and the end runs into the beginning."""
from concurrent.futures import ThreadPoolExecutor

import numpy as np

from . import band, room
from .tone import RATE, hertz

# Seconds a note goes on sounding when nobody damps it; strings of a harp are damped when the harmony changes.
RINGS = {"music box": 3, "celesta": 2.2, "glockenspiel": 2.5, "kalimba": 1.5, "bells": 4, "marimba": 1, "pizzicato": .6, "drums": 1,
         "taiko": 2, "timpani": 2}
DAMPED = ("harp", "piano", "guitar", "dulcimer", "vibraphone")
# How much of an instrument's own breadth is kept.
WIDTH = .4


def sustained(part):
    return part.instrument not in RINGS and part.instrument not in DAMPED


def clock(score):
    """Turns quarters into seconds."""
    marks, moments = [0.], [0.]
    for bar in score.bars:
        marks.append(marks[-1] + float(bar.length))
        moments.append(moments[-1] + float(bar.length) * 60 / bar.tempo)
    return lambda quarters: float(np.interp(float(quarters), marks, moments)) + max(0, float(quarters) - marks[-1]) * 60 / score.bars[-1].tempo


def touch(score, part, seconds):
    """The notes of a part as a player would place them."""
    dice = np.random.default_rng(sum(part.name.encode()))
    notes = joined(sorted(score.notes[part.name]), part, score.meter)
    middle = np.mean([note.key for note in notes])
    played, latest = [], {}
    for note in notes:
        accent = 1.07 if note.start % score.meter == 0 else 1 if note.start % score.beat == 0 else .9
        # A melody breathes with its height; accompaniment stays even.
        rise = 1 + .006 * (note.key - middle) if note.written else 1
        strength = 92 * note.strength * accent * rise * dice.uniform(.95, 1.05)
        start = max(0, seconds(note.start) + dice.normal(0, .004))
        end = seconds(note.start + note.length)
        if part.instrument in DAMPED:
            end = max(end, seconds(note.chord_end) + .12)
        elif part.instrument in RINGS:
            end = max(end, start + RINGS[part.instrument])
        elif end - start > .25:
            end += .03
        if (before := latest.get(note.key)) is not None:
            played[before][1] = min(played[before][1], start - played[before][0] - .002)
        latest[note.key] = len(played)
        played.append([start, end - start, note.key, strength])
    return [note for note in played if note[1] > .01]


def joined(notes, part, meter):
    """Bowed and blown accompaniment holds the tones that two chords share."""
    if not sustained(part):
        return notes
    held, last = [], {}
    for note in notes:
        before = last.get(note.key)
        if (not note.written and before is not None and held[before].start + held[before].length == note.start
                and held[before].length < 2 * meter and note.length >= meter / 2):
            held[before] = held[before]._replace(length=held[before].length + note.length)
        else:
            last[note.key] = len(held)
            held.append(note)
    return held


def breath(notes, length):
    """Long notes of winds and strings open and close a little."""
    t = np.arange(0, length, .08)
    value = np.full(len(t), 100.)
    for start, long, _, _ in notes:
        if long > .7:
            inside = (t >= start) & (t < start + long)
            value[inside] = np.maximum(88, 94 + 20 * np.sin(np.pi * (t[inside] - start) / long))
    return list(zip(t, value))


def wrap(sound, count):
    """Lays what goes on after the end over the beginning."""
    whole = np.zeros((len(sound), count))
    for start in range(0, sound.shape[1], count):
        piece = sound[:, start:start + count]
        whole[:, :piece.shape[1]] += piece
    return whole


def stem(score, part, seconds, count):
    """One part alone, at its place and at its level."""
    notes = touch(score, part, seconds)
    # Rumble below the lowest note only makes the mix dull.
    lowest = 60 if part.instrument == "drums" else hertz(min(note[2] for note in notes))
    sound = np.zeros((2, count))
    # "cello+strings" is one player before a soft section, which hides that he plays each note from one recording.
    for i, instrument in enumerate(part.instrument.split("+")):
        late = band.lateness(instrument, {note[2] for note in notes})
        early = [(start + band.LATEST - late[key], long, key, strength) for start, long, key, strength in notes]
        one = band.play(instrument, early, breath(early, count / RATE) if sustained(part) else ())
        one = wrap(room.colour(one, lambda f: 1 / np.sqrt(1 + (.6 * lowest / (f + 1)) ** 4)), count)
        sound += one * 10 ** ((-20 - 4 * i - room.loudness(one)) / 20)
    sound = np.roll(sound, -int(band.LATEST * RATE), 1)

    angle = (part.side + 1) * np.pi / 4
    place = np.array([[np.cos(angle)], [np.sin(angle)]])
    sound = place * (sound.mean(0) + WIDTH * sound)
    return sound * 10 ** ((part.level - 20 - room.loudness(sound)) / 20)


def perform(score):
    """The whole piece, so that its last sample is followed by its first."""
    seconds = clock(score)
    count = round(seconds(sum(bar.length for bar in score.bars)) * RATE)
    dry, far = np.zeros((2, count)), np.zeros((2, count))
    parts = [part for part in score.parts.values() if score.notes[part.name]]
    with ThreadPoolExecutor(3) as players:
        for part, sound in zip(parts, players.map(lambda part: stem(score, part, seconds, count), parts)):
            dry += sound
            far += sound * part.far
    # The room answers in a circle too: its last echo lies over the first bar.
    echo = wrap(np.array([room.convolve(*sides) for sides in zip(far, room.echo(score.room, 3600))]), count)
    return room.level(dry + echo, -20, room.loudness, .85)
