"""Real instruments: notes become MIDI, and FluidSynth plays them from a free sound font."""
import pathlib
import subprocess
import tempfile

import numpy as np

from .tone import RATE, key

FONT = "/usr/share/sounds/sf2/FluidR3_GM.sf2"
TICKS = 5000
LATEST = .25
INSTRUMENTS = {
    "piano": 0, "celesta": 8, "glockenspiel": 9, "music box": 10, "vibraphone": 11, "marimba": 12, "bells": 14,
    "dulcimer": 15, "guitar": 24, "bass": 32, "violin": 40, "cello": 42, "tremolo": 44, "pizzicato": 45, "harp": 46,
    "timpani": 47, "strings": 48, "slow strings": 49, "voices": 52, "horn": 60, "oboe": 68, "bassoon": 70, "clarinet": 71, "flute": 73,
    "recorder": 74, "pan pipe": 75, "warm pad": 89, "kalimba": 108, "taiko": 116, "drums": 0,
}


def number(value):
    digits = [value & 127]
    while value := value >> 7:
        digits.append(value & 127 | 128)
    return bytes(reversed(digits))


def midi(instrument, notes, bends=()):
    """A MIDI file of one part. Its clock runs in fifths of a millisecond, so the score keeps its own time."""
    channel = 9 if instrument == "drums" else 0
    events = [(0, 0, bytes([0xC0 | channel, INSTRUMENTS[instrument]]))]
    for start, length, note, strength in notes:
        note, strength = int(key(note)), int(np.clip(strength, 1, 127))
        events.append((round(start * TICKS), 2, bytes([0x90 | channel, note, strength])))
        events.append((round((start + length) * TICKS), 1, bytes([0x80 | channel, note, 0])))
    for start, value in bends:
        events.append((round(start * TICKS), 0, bytes([0xB0 | channel, 11, int(np.clip(value, 0, 127))])))
    events.sort(key=lambda event: event[:2])
    now, track = 0, b"\0\xff\x51\x03" + (1000000).to_bytes(3, "big")
    for at, _, data in events:
        track += number(at - now) + data
        now = at
    # The file goes on until the last note has died away.
    track += number(4 * TICKS) + bytes([0xB0 | channel, 3, 0]) + b"\0\xff\x2f\0"
    return (b"MThd" + (6).to_bytes(4, "big") + bytes([0, 0, 0, 1]) + TICKS.to_bytes(2, "big")
            + b"MTrk" + len(track).to_bytes(4, "big") + track)


def play(instrument, notes, swells=()):
    """Both channels of a part. A note is (second, seconds, name or key, strength up to 127)."""
    with tempfile.TemporaryDirectory() as folder:
        score, sound = pathlib.Path(folder, "part.mid"), pathlib.Path(folder, "part.raw")
        score.write_bytes(midi(instrument, notes, swells))
        subprocess.run(["fluidsynth", "-niq", "-R", "0", "-C", "0", "-g", "0.6", "-r", str(RATE), "-T", "raw", "-O", "float",
                        "-o", "synth.dynamic-sample-loading=1", "-F", sound, FONT, score], check=True, capture_output=True)
        return np.fromfile(sound, "<f4").reshape(-1, 2).T.astype(float)


def lateness(instrument, keys):
    """Seconds from the start of a note until it is heard, for each key: recordings begin with a breath or a bow."""
    keys, apart = sorted(keys), 1.2
    sound = np.abs(play(instrument, [(i * apart, .5, key, 80) for i, key in enumerate(keys)]).mean(0))
    late = {}
    for i, key in enumerate(keys):
        note = sound[int(i * apart * RATE):][:int(.5 * RATE)]
        shape = np.convolve(note, np.ones(RATE // 100) / (RATE // 100), "same")
        late[key] = min(LATEST, np.argmax(shape > .4 * shape.max()) / RATE)
    return late


def phrase(instrument, *notes, length=.5, strength=80):
    """A few notes in one channel, for effects: (second, name) pairs."""
    sound = play(instrument, [(start, length, note, strength) for start, note in notes]).mean(0)
    peak = np.abs(sound).max()
    end = np.flatnonzero(np.abs(sound) > peak * 1e-3)[-1]
    return sound[:end] / peak
