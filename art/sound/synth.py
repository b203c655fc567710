"""The instruments of the valley: plucked strings, wood, water, breath and small voices.

Everything is an array of samples at RATE, made from sines that die away and from noise shaped in the
frequency domain: nothing is sampled from anywhere, and every run gives the same sounds.
"""

import re
import subprocess
import tempfile
import wave
from pathlib import Path

import numpy as np

RATE = 44100
STEPS = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def pitch(name):
    """The frequency of a note such as "A4", "F#3" or "Bb5"."""
    letter, sign, octave = re.fullmatch(r"([A-G])([#b]?)(\d)", name).groups()
    step = STEPS[letter] + {"": 0, "#": 1, "b": -1}[sign] + 12 * (int(octave) - 4)
    return 440 * 2 ** ((step - 9) / 12)


def clock(length):
    return np.arange(int(length * RATE)) / RATE


def noise(length, seed=1):
    return np.random.default_rng(seed).standard_normal(int(length * RATE))


def shaped(sound, gain):
    """Filters with a function from frequencies to gains."""
    size = 1 << (len(sound) + RATE // 20).bit_length()
    spectrum = np.fft.rfft(sound, size)
    return np.fft.irfft(spectrum * gain(np.fft.rfftfreq(size, 1 / RATE)), size)[: len(sound)]


def hill(centre, octaves):
    """A band around a frequency."""
    return lambda f: np.exp(-((np.log2(np.maximum(f, 1) / centre) / octaves) ** 2))


def below(limit, steepness=4):
    return lambda f: 1 / np.sqrt(1 + (f / limit) ** steepness)


def above(limit, steepness=4):
    return lambda f: 1 / np.sqrt(1 + (limit / np.maximum(f, 1)) ** steepness)


def swell(length, attack, release):
    """Rises and falls smoothly, both in seconds."""
    t = clock(length)
    ramp = np.clip(t / attack, 0, 1) * np.clip((length - t) / release, 0, 1)
    return np.sin(ramp * np.pi / 2) ** 2


def glide(length, *points):
    """A curve through (part of the length, value), smooth between its points."""
    x = np.linspace(0, 1, int(length * RATE))
    result = np.full(len(x), float(points[0][1]))
    for (x0, y0), (x1, y1) in zip(points, points[1:]):
        part = np.clip((x - x0) / max(x1 - x0, 1e-9), 0, 1)
        result += (y1 - y0) * (1 - np.cos(np.pi * part)) / 2
    return result


def tone(frequency):
    """A sine along a curve of frequencies."""
    return np.sin(2 * np.pi * np.cumsum(frequency) / RATE)


def modes(frequency, table, length, attack=0.001):
    """A struck or plucked body: (ratio, loudness, seconds until it is down to a third)."""
    t = clock(length)
    sound = np.zeros(len(t))
    for ratio, loudness, fall in table:
        if frequency * ratio < 12000:
            sound += loudness * np.exp(-t / fall) * np.sin(2 * np.pi * frequency * ratio * t)
    return sound * (1 - np.exp(-t / attack)) * np.clip((length - t) / (0.3 * length), 0, 1)


def string(frequency, length=1.5, soft=0.24, place=0.28, ring=1.0):
    """A gut string: plucked at a place along it, the softer the fewer overtones."""
    fall = ring * 0.9 * (220 / frequency) ** 0.5
    table = [
        (
            n * (1 + 0.00012 * n * n) ** 0.5,
            np.sin(n * np.pi * place) / n * np.exp(-soft * (n - 1)),
            fall / (1 + 0.45 * (n - 1)),
        )
        for n in range(1, 16)
    ]
    finger = shaped(noise(0.03, 3), hill(min(frequency * 5, 3500), 0.8)) * np.exp(-clock(0.03) / 0.004)
    return add(modes(frequency, table, length, 0.0012), finger * 0.4)


def tine(frequency, length=1.2, ring=1.0):
    """A thumb piano on a wooden box."""
    fall = ring * 0.32 * (440 / frequency) ** 0.4
    table = [
        (1, 1, fall),
        (2.01, 0.09, fall / 3),
        (3.02, 0.05, fall / 5),
        (5.4, 0.14, 0.035),
        (0.5, 0.10, 0.04),
    ]
    nail = shaped(noise(0.02, 4), hill(3200, 0.7)) * np.exp(-clock(0.02) / 0.003)
    return add(modes(frequency, table, length, 0.001), nail * 0.3)


def bar(frequency, length=0.8):
    """A wooden bar struck with a soft mallet."""
    table = [(1, 1, 0.16 * (440 / frequency) ** 0.5), (3.93, 0.16, 0.035), (9.2, 0.04, 0.012)]
    return modes(frequency, table, length, 0.001)


def block(frequency, length=0.15, dry=1.0):
    """A hollow piece of wood."""
    table = [(1, 1, 0.022 / dry), (1.52, 0.5, 0.016 / dry), (2.63, 0.22, 0.009 / dry), (4.1, 0.08, 0.005)]
    tap = shaped(noise(length, 5), hill(min(frequency * 3, 3600), 0.9)) * np.exp(-clock(length) / 0.003)
    return modes(frequency, table, length, 0.0006) + 0.7 * tap


def drop(frequency, length=0.12, rise=0.6, fall=None):
    """A bubble of air in water: it rings and rises as it comes up."""
    t = clock(length)
    fall = fall or length / 4
    curve = frequency * (1 + rise * (1 - np.exp(-t / (length * 0.6))))
    return tone(curve) * np.exp(-t / fall) * (1 - np.exp(-t / 0.0015)) * np.clip((length - t) / 0.01, 0, 1)


def breath(length, centre, octaves=0.6, attack=0.05, release=0.1, seed=1):
    """Air; the centre may be a curve."""
    air = noise(length, seed)
    if np.ndim(centre) == 0:
        air = shaped(air, hill(centre, octaves))
    else:
        # Bands a third of an octave apart, each as loud as the curve is near.
        moving = np.zeros(len(air))
        for band in 2 ** np.arange(np.log2(100), np.log2(9000), 1 / 3):
            near = np.exp(-((np.log2(centre / band) / octaves) ** 2))
            if near.max() > 0.01:
                moving += near * shaped(air, hill(band, 0.25))
        air = moving
    return air / (np.std(air) + 1e-9) * 0.25 * swell(length, attack, release)


def whistle(frequency, length, seed=1, vibrato=0.004, air=0.05):
    """A clay flute: nearly a sine, with its breath and a slow tremble that comes late."""
    t = clock(length)
    late = np.clip((t - 0.18) / 0.3, 0, 1)
    curve = frequency * (1 + vibrato * late * np.sin(2 * np.pi * 4.8 * t)) * (1 - 0.012 * np.exp(-t / 0.025))
    phase = 2 * np.pi * np.cumsum(curve) / RATE
    body = np.sin(phase) + 0.09 * np.sin(2 * phase) + 0.05 * np.sin(3 * phase)
    puff = breath(length, min(frequency * 2, 4000), 0.5, 0.01, 0.05, seed)
    return (body + air * 4 * puff * (1 + 2 * np.exp(-t / 0.04))) * swell(length, 0.035, min(0.25, length / 3))


VOWELS = {
    "m": (260, 900, 0.12),
    "u": (330, 800, 0.3),
    "o": (430, 900, 0.5),
    "a": (700, 1250, 0.6),
    "i": (310, 2200, 0.4),
}


def voice(melody, vowels, length, air=0.25, seed=1):
    """A small plump creature that hums: curves of pitch and mouth, as (part of the length, value)."""
    t = clock(length)
    curve = glide(length, *melody) * (1 + 0.012 * np.sin(2 * np.pi * 6.2 * t) * np.clip(t / 0.2 - 0.5, 0, 1))
    mouth = [glide(length, *[(x, VOWELS[v][i]) for x, v in vowels]) for i in range(3)]
    phase = 2 * np.pi * np.cumsum(curve) / RATE
    sound = np.zeros(len(t))
    for n in range(1, 14):
        f = curve * n
        throat = np.exp(-((np.log2(f / mouth[0]) / 0.55) ** 2)) + mouth[2] * np.exp(
            -((np.log2(f / mouth[1]) / 0.35) ** 2)
        )
        sound += throat * n**-0.6 * np.sin(phase * n)
    puff = breath(length, mouth[1], 0.5, 0.03, 0.08, seed) + 0.6 * breath(
        length, mouth[0] * 1.5, 0.5, 0.03, 0.08, seed + 1
    )
    return 0.6 * sound * swell(length, 0.035, min(0.14, length / 2)) + air * puff


def add(*sounds):
    """Lays sounds over one another; (seconds, sound) starts later."""
    placed = [s if isinstance(s, tuple) else (0, s) for s in sounds]
    total = np.zeros(max(int(at * RATE) + len(s) for at, s in placed))
    for at, s in placed:
        start = int(at * RATE)
        total[start : start + len(s)] += s
    return total


def echo(seconds, dark=3500, seed=7):
    """What a room answers to a clap."""
    t = clock(seconds)
    tail = noise(seconds, seed) * np.exp(-t * 6.9 / seconds) * (1 - np.exp(-t / 0.004))
    tail = shaped(tail, lambda f: below(dark)(f) * above(180)(f))
    return tail / np.sqrt(np.sum(tail**2))


def in_room(sound, seconds=0.22, wet=0.16):
    """Gives a dry sound a little wood around it."""
    tail = echo(seconds)
    size = 1 << (len(sound) + len(tail)).bit_length()
    answer = np.fft.irfft(np.fft.rfft(sound, size) * np.fft.rfft(tail, size), size)[: len(sound) + len(tail)]
    return add(sound, wet * answer)


def decibels(value):
    return 20 * np.log10(np.maximum(value, 1e-9))


def loudness(sound):
    """The loudest 50 ms, with the ear's weight on the middle of the range."""
    heard = shaped(sound, lambda f: above(250, 2)(f) * (1 + hill(3000, 1.2)(f)))
    window = int(0.05 * RATE)
    power = np.convolve(np.pad(heard, window) ** 2, np.ones(window) / window, "valid")
    return decibels(np.sqrt(power.max()))


def write(path, sound, quality):
    """Writes 44.1 kHz OGG; two channels for a sound of two rows."""
    channels = np.atleast_2d(sound)
    samples = np.round(np.clip(channels.T, -1, 1) * 32767).astype("<i2")
    Path(path).parent.mkdir(parents=True, exist_ok=True)
    with tempfile.NamedTemporaryFile(suffix=".wav") as raw:
        with wave.open(raw, "wb") as out:
            out.setnchannels(len(channels))
            out.setsampwidth(2)
            out.setframerate(RATE)
            out.writeframes(samples.tobytes())
        raw.flush()
        # A fixed serial number: the same sound gives the same file.
        subprocess.run(["oggenc", "-Q", "-s", "1", "-q", str(quality), "-o", str(path), raw.name], check=True)
