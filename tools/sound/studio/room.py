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


def weighted(sound):
    """The sound as the ear weighs it (ITU-R BS.1770), channels in the last axis but one."""
    count = sound.shape[-1]
    z = np.exp(-2j * np.pi * np.fft.rfftfreq(count * 2, 1))
    # The two filters of the standard, for 48 kHz there; the pre-filter's and the high-pass's corner frequencies for our rate.
    def shelf(f0=1681.974450955533, gain=3.999843853973347, q=.7071752369554196):
        k, vh = np.tan(np.pi * f0 / RATE), 10 ** (gain / 20)
        vb = vh ** .4996667741545416
        a = 1 + k / q + k * k
        return ((vh + vb * k / q + k * k) / a, 2 * (k * k - vh) / a, (vh - vb * k / q + k * k) / a,
                2 * (k * k - 1) / a, (1 - k / q + k * k) / a)
    def cut(f0=38.13547087602444, q=.5003270373238773):
        k = np.tan(np.pi * f0 / RATE)
        a = 1 + k / q + k * k
        return 1, -2, 1, 2 * (k * k - 1) / a, (1 - k / q + k * k) / a
    answer = 1
    for b0, b1, b2, a1, a2 in (shelf(), cut()):
        answer = answer * (b0 + b1 * z + b2 * z * z) / (1 + a1 * z + a2 * z * z)
    return np.fft.irfft(np.fft.rfft(sound, count * 2) * answer, count * 2)[..., :count]


def powers(sound, block):
    """Mean power of overlapping blocks of `block` seconds, in steps of a quarter."""
    sound = np.atleast_2d(sound)
    total = np.concatenate([[0], np.cumsum((weighted(sound) ** 2).sum(0))])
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
