"""What happens after a sound is made: the room, the loudness, the file."""
import functools
import io
import struct
import subprocess
import wave

import numpy as np

from .tone import RATE


@functools.cache
def echo(seconds, dark=4200, seed=11):
    """The answer of a room, left and right: noise that dies away, its brightness first."""
    count = int(seconds * RATE)
    t = np.arange(count) / RATE
    dice = np.random.default_rng(seed)
    f = np.fft.rfftfreq(count, 1 / RATE) + 1
    sides = []
    for _ in range(2):
        spectrum = np.fft.rfft(dice.standard_normal(count))
        answer = 0
        # Each octave fades in its own time: high air is used up sooner.
        for low in (60, 250, 1000, 4000):
            band = spectrum / np.sqrt(1 + (low / f) ** 4) / np.sqrt(1 + (f / (low * 4)) ** 4) / np.sqrt(1 + (f / dark) ** 2)
            fade = seconds / 6.9 * (1.05 if low < 1000 else .8 if low < 4000 else .5)
            answer = answer + np.fft.irfft(band, count) * np.exp(-t / fade)
        answer *= np.clip(t / .018, 0, 1)
        sides.append(answer / np.sqrt((answer ** 2).sum()))
    return np.array(sides)


def convolve(sound, answer):
    count = len(sound) + len(answer) - 1
    size = 1 << (count - 1).bit_length()
    return np.fft.irfft(np.fft.rfft(sound, size) * np.fft.rfft(answer, size), size)[:count]


def settle(sound, wet, longest):
    """Puts a short sound into a small room and lets it end by itself, without a cut."""
    seconds = min(1.1, .3 + longest * .4)
    whole = np.concatenate([sound, np.zeros(int(seconds * RATE) - 1)]) + wet * convolve(sound, echo(seconds)[0])
    end = min(np.flatnonzero(np.abs(whole) > np.abs(whole).max() * 3e-3)[-1], int(longest * RATE))
    fade = end // 4
    whole = whole[:end]
    whole[-fade:] *= .5 + .5 * np.cos(np.pi * np.arange(1, fade + 1) / fade)
    return whole


def colour(sound, gain, tail=RATE // 4):
    """Changes the balance of frequencies: `gain` tells the factor for each hertz. The result is longer by its ringing."""
    count = sound.shape[-1] + tail
    # Powers of two are transformed many times faster than whatever length a piece has.
    size = 1 << (count - 1).bit_length()
    return np.fft.irfft(np.fft.rfft(sound, size) * gain(np.fft.rfftfreq(size, 1 / RATE)), size)[..., :count]


def ear(f):
    """How the ear weighs frequencies, by the two filters of ITU-R BS.1770."""
    z = np.exp(-2j * np.pi * f / RATE)

    def corner(f0, q):
        k = np.tan(np.pi * f0 / RATE)
        return k, 1 + k / q + k * k, 2 * (k * k - 1), 1 - k / q + k * k

    k, a0, a1, a2 = corner(1681.974450955533, q := .7071752369554196)
    high = 10 ** (3.999843853973347 / 20)
    middle = high ** .4996667741545416
    shelf = (high + middle * k / q + k * k + 2 * (k * k - high) * z + (high - middle * k / q + k * k) * z * z) / (a0 + a1 * z + a2 * z * z)
    k, a0, a1, a2 = corner(38.13547087602444, .5003270373238773)
    return shelf * a0 * (1 - 2 * z + z * z) / (a0 + a1 * z + a2 * z * z)


def powers(sound, block):
    """Mean power of overlapping blocks of `block` seconds, in steps of a quarter."""
    sound = np.atleast_2d(sound)
    total = np.concatenate([[0], np.cumsum((colour(sound, ear, 0) ** 2).sum(0))])
    size = min(int(block * RATE), sound.shape[1])
    starts = np.arange(0, sound.shape[1] - size + 1, max(1, size // 4))
    return (total[starts + size] - total[starts]) / size


def decibels(power):
    return -.691 + 10 * np.log10(np.maximum(power, 1e-12))


def loudness(sound):
    """Integrated loudness in LUFS, both gates as in the standard."""
    blocks = powers(sound, .4)
    blocks = blocks[decibels(blocks) > -70]
    return float(decibels(blocks[decibels(blocks) > decibels(blocks.mean()) - 10].mean()))


def impact(sound):
    """How loud a short sound feels: its loudest tenth of a second."""
    return float(decibels(powers(sound, .1).max()))


def level(sound, target, measure, ceiling=.7):
    """Brings a sound to its loudness. Peaks above the ceiling are bent, not cut."""
    for _ in range(3):
        sound = sound * 10 ** ((target - measure(sound)) / 20)
        over = np.abs(sound) > ceiling * .7
        bent = ceiling * (.7 + .3 * np.tanh((np.abs(sound) / ceiling - .7) / .3))
        sound = np.where(over, np.sign(sound) * bent, sound)
    return sound


def write(path, sound, quality, serial):
    """Ogg Vorbis; a fixed serial number keeps files equal as long as their sound is."""
    sound = np.atleast_2d(sound)
    samples = np.round(sound.T.ravel() * 8388607).astype("<i4").view(np.uint8).reshape(-1, 4)[:, :3]
    plain = io.BytesIO()
    with wave.open(plain, "wb") as file:
        file.setparams((len(sound), 3, RATE, 0, "NONE", ""))
        file.writeframes(samples.tobytes())

    path.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["oggenc", "-Q", "-q", str(quality), "-s", str(serial), "-o", path, "-"], input=plain.getvalue(), check=True)


def read(path):
    """The sound as players hear it."""
    raw = subprocess.run(["oggdec", "-Q", "-b", "16", "-o", "-", str(path)], capture_output=True, check=True).stdout
    channels = struct.unpack_from("<H", raw, 22)[0]
    return np.frombuffer(raw[raw.index(b"data") + 8:], "<i2").reshape(-1, channels).T / 32768
