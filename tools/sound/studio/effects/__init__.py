"""
All short sounds. Whatever has a pitch keeps to D E F# A B: these five fit the main screen in D major and the battle in B minor,
whatever chord the music has reached.
"""
from typing import Callable, NamedTuple

# How loud the loudest tenth of a second is, in LUFS (music lies at -20 over its whole length), and the longest a sound may last.
# Most sounds are skipped while they still play, so what can follow itself quickly has to be short.
KINDS = {"whisper": (-32, .25), "touch": (-24, .22), "small": (-22, .6), "link": (-18.5, .55), "blast": (-17, 1.5),
         "strike": (-15.5, 4), "reward": (-16, 5.5)}


class Effect(NamedTuple):
    name: str
    kind: str
    what: str
    make: Callable
    longest: float
    wet: float

    @property
    def loudness(self):
        return KINDS[self.kind][0]


EFFECTS: dict[str, Effect] = {}


def effect(name, kind, what, longest=None, wet=.22):
    """Names a sound; the function below it makes the samples."""
    def keep(make):
        EFFECTS[name] = Effect(name, kind, what, make, longest or KINDS[kind][1], wet)
        return make
    return keep


from . import board, screens, strikes  # noqa: E402,F401  (they fill the list)
