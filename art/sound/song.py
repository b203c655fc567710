"""Plays written notes into a loop.

Whatever rings on past the end, the room's answer too, sounds at the start, so that the loop has no seam.
Melodies are written "D5:1.5 E5:.5 -:2" (note and beats, - is a rest), harmonies "G | Em/D | Am D" (a bar
between lines), rhythms "x..o" (loud and soft strokes, spread evenly over the bar).
"""

import functools

import numpy as np

from synth import (
    RATE,
    above,
    below,
    bar,
    block,
    breath,
    decibels,
    echo,
    modes,
    pitch,
    shaped,
    string,
    tine,
    whistle,
)

NOTES = ["C", "Db", "D", "Eb", "E", "F", "Gb", "G", "Ab", "A", "Bb", "B"]
QUALITIES = {"": (0, 4, 7), "m": (0, 3, 7), "5": (0, 7), "7": (0, 4, 7, 10)}


def number(note):
    """The half-tones from C0."""
    return round(12 * np.log2(pitch(note) / pitch("C0")))


def frequency(steps):
    return pitch("C0") * 2 ** (steps / 12)


def chord(name):
    """The bass and the tones of a chord, from 0 for C to 11 for B."""
    name, _, under = name.partition("/")
    root = name[:2] if name[1:2] in ("b", "#") else name[:1]
    tones = [(number(root + "0") + step) % 12 for step in QUALITIES[name[len(root) :]]]
    return number(under + "0") % 12 if under else tones[0], tones


def notes(text, beats):
    """(beat, note, beats) of each note of a melody."""
    at = 0.0
    for word in text.split() + ["|"]:
        if word == "|":
            if at % beats:
                raise ValueError(f"a bar line stands at beat {at} of {text}")
            continue
        name, length = word.split(":")
        if name != "-":
            yield at, name, float(length)
        at += float(length)


@functools.cache
def sounding(instrument, steps, length):
    f = frequency(steps)
    if instrument == "lute":
        return string(f, min(length + 0.7, 2.2), 0.13, 0.22)
    if instrument == "harp":
        return string(f, 1.9, 0.26, 0.35, 1.1)
    if instrument == "bass":
        return string(f, min(length + 0.25, 1.8), 0.25, 0.2, 0.7)
    if instrument == "tine":
        return tine(f, 1.5)
    if instrument == "bar":
        return bar(f, 0.9)
    if instrument == "flute":
        return 0.8 * whistle(f, length * 0.96 + 0.06, steps)
    raise ValueError(instrument)


@functools.cache
def stroke(drum):
    if drum == "skin":
        return modes(
            88, [(1, 1.2, 0.09), (1.59, 0.7, 0.05), (2.14, 0.45, 0.035), (3.6, 0.25, 0.014)], 0.4, 0.002
        )
    if drum == "palm":
        return modes(172, [(1, 1.3, 0.035), (1.59, 0.9, 0.025), (2.9, 0.5, 0.012)], 0.2, 0.0012)
    if drum == "block":
        return 2.2 * block(760, 0.12)
    if drum == "low block":
        return 2.2 * block(500, 0.14)
    if drum == "seeds":
        return 2.6 * shaped(breath(0.09, 5200, 0.5, 0.012, 0.07, 31), below(8500))
    raise ValueError(drum)


class Song:
    def __init__(self, tempo, beats, bars, seed):
        self.beat = 60 / tempo
        self.beats = beats
        self.frames = round(bars * beats * self.beat * RATE)
        self.sides = np.zeros((2, self.frames))
        self.chance = np.random.default_rng(seed)

    def play(self, bar, beat, sound, gain, place):
        """Adds a sound at a place from 0, left, to 1, right; a hand is never quite exact."""
        start = (bar * self.beats + beat) * self.beat + self.chance.normal(0, 0.004)
        at = (int(start * RATE) + np.arange(len(sound))) % self.frames
        gain *= self.chance.uniform(0.88, 1.06)
        self.sides[0, at] += gain * np.cos(place * np.pi / 2) * sound
        self.sides[1, at] += gain * np.sin(place * np.pi / 2) * sound

    def melody(self, bar, text, instrument, gain, place=0.5, under=None):
        """With the harmony under it, this is the second voice: on chord tones, a third or more below."""
        chords = list(self.harmony(bar, under)) if under else []
        for at, name, length in notes(text, self.beats):
            steps = number(name)
            if chords:
                tones = [c[4] for c in chords if (c[0] - bar) * self.beats + c[1] <= at][-1]
                steps = next(lower for lower in range(steps - 3, 0, -1) if lower % 12 in tones)
            accent = 1.0 if at % 1 == 0 else 0.85
            self.play(bar, at, sounding(instrument, steps, length * self.beat), gain * accent, place)

    def harmony(self, bar, text):
        """(bar, beat, beats, bass, tones) of each chord."""
        for i, group in enumerate(text.split("|")):
            names = group.split()
            for j, name in enumerate(names):
                length = self.beats / len(names)
                yield bar + i, j * length, length, *chord(name)

    def along(self, bar, text, pattern, step):
        """(bar, beat, mark, bass, tones) of a pattern's strokes; its first mark also begins every chord."""
        marks = pattern.split()
        for at, beat, length, bass, tones in self.harmony(bar, text):
            for i in range(round(length / step)):
                mark = marks[(i + round(beat / step)) % len(marks)] if i else marks[0]
                if mark != "-":
                    yield at, beat + i * step, mark, bass, tones

    def broken(self, bar, text, pattern, instrument, gain, place=0.5, low="G3", step=0.5):
        """Chords note by note: the pattern counts up from the lowest chord tone in reach, "-" rests."""
        for at, beat, mark, _, tones in self.along(bar, text, pattern, step):
            reach = [steps for steps in range(number(low), number(low) + 30) if steps % 12 in tones]
            sound = sounding(instrument, reach[int(mark)], step * self.beat)
            self.play(at, beat, sound, gain * (1.0 if beat == 0 else 0.8), place)

    def bass(self, bar, text, pattern, gain, low="E2", step=0.5):
        """R is the chord's bass note, 5 its fifth, 8 the octave."""
        for at, beat, mark, root, tones in self.along(bar, text, pattern, step):
            ground = number(low) + (root - number(low)) % 12
            fifth = ground + (tones[min(2, len(tones) - 1)] - root) % 12
            steps = {"R": ground, "5": fifth, "8": ground + 12}[mark]
            self.play(at, beat, sounding("bass", steps, 1.6 * step * self.beat), gain, 0.47)

    def drums(self, bar, bars, drum, pattern, gain, place=0.5):
        for i in range(bars * len(pattern)):
            mark = pattern[i % len(pattern)]
            if mark != ".":
                beat = i / len(pattern) * self.beats
                self.play(bar, beat, stroke(drum), gain * (1 if mark == "x" else 0.5), place)

    def finished(self, level, room=1.1, wet=0.22, dark=3000):
        """The loop in its room, at a loudness in decibels."""
        result = []
        for seed, side in enumerate(self.sides):
            tail = np.zeros(self.frames)
            answer = echo(room, dark, 40 + seed)
            tail[: len(answer)] = answer
            spectrum = np.fft.rfft(side)
            f = np.fft.rfftfreq(self.frames, 1 / RATE)
            # Small loudspeakers make no use of the depths and swallow some of the heights.
            balance = above(60)(f) * (1 + 0.6 * above(1500, 2)(f))
            result.append(np.fft.irfft(spectrum * (1 + wet * np.fft.rfft(tail)) * balance, self.frames))
        result = np.array(result)
        return result * 10 ** ((level - decibels(np.sqrt(np.mean(result**2)))) / 20)
