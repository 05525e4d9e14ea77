"""What must hold for the finished files, measured after decoding them."""
import numpy as np

from . import room, voices
from .effects import EFFECTS
from .tone import RATE

# What the screens ask for by name, apart from music and voices.
NUMBERS = "1-12 18 22-28 30-40 44-49 53 58 60 62-63 68-82 84-87 89-93 95-107"
MUSIC = [f"YY{number:03}" for number in range(1, 11)]
WHOLE = 14_000_000


def needed():
    yield "touch"
    for span in NUMBERS.split():
        first, _, last = span.partition("-")
        yield from (f"YX{number:03}" for number in range(int(first), int(last or first) + 1))


def seam(sound):
    """The step from the last sample to the first, as far as it is sharper than anything in the hundredth of a second around it."""
    around = np.concatenate([sound[:, -RATE // 200:], sound[:, :RATE // 200]], 1)
    bends = np.abs(np.diff(around, 2)).max(0)
    middle = len(bends) // 2
    return bends[middle - 1:middle + 1].max() - 2 * np.delete(bends, np.s_[middle - 2:middle + 2]).max()


def short(path, loudness, longest):
    sound = room.read(path)
    length, heard = sound.shape[1] / RATE, room.impact(sound)
    peak, ends = np.abs(sound).max(), np.abs(sound[:, [0, -1]]).max()
    if len(sound) != 1:
        yield "has more than one channel"
    if not .05 < length <= longest + .01:
        yield f"lasts {length:.2f} s"
    if abs(heard - loudness) > 1:
        yield f"is {heard:.1f} LUFS loud, not {loudness}"
    if peak > .8:
        yield f"peaks at {peak:.2f}"
    if ends > .02 * peak + .001:
        yield f"begins or ends with a click of {ends:.3f}"


def music(path):
    sound = room.read(path)
    length, heard, peak = sound.shape[1] / RATE, room.loudness(sound), np.abs(sound).max()
    if not 60 <= length <= 130:
        yield f"lasts {length:.0f} s"
    if abs(heard + 20) > .5:
        yield f"is {heard:.1f} LUFS loud"
    if peak > .9:
        yield f"peaks at {peak:.2f}"
    if seam(sound) > .01:
        yield f"clicks where it begins again, by {seam(sound):.3f}"


def faults(folder):
    """Everything wrong with the folder, one line a fault."""
    wanted = {name: lambda path, it=EFFECTS.get(name): short(path, it.loudness, it.longest) for name in needed()}
    for code in voices.PEOPLE:
        for name, _, loudness, seconds in voices.clips(code):
            wanted[f"voice/{name}"] = lambda path, loud=loudness, long=seconds or 1: short(path, loud, long)
    wanted |= dict.fromkeys(MUSIC, music)

    files = {path.relative_to(folder).with_suffix("").as_posix(): path for path in folder.rglob("*.ogg")}
    for name, measure in wanted.items():
        if name not in files:
            yield f"{name} is missing"
        else:
            yield from (f"{name} {fault}" for fault in measure(files[name]))
    yield from (f"{name} is asked for by nobody" for name in files.keys() - wanted.keys())
    size = sum(path.stat().st_size for path in files.values())
    if size > WHOLE:
        yield f"the folder has {size / 1e6:.1f} MB"
