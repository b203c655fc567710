"""The three bosses, each with a voice and an instrument of its own: they laugh, cast, are hit and strike back."""

from dataclasses import dataclass
from typing import Callable

from effects import run, swish, thump
from synth import add, bar, clock, in_room, string, tine, tone, voice


@dataclass
class Boss:
    pitch: float
    vowel: str
    syllable: float  # Seconds.
    flutter: float  # How often a second its voice trembles.
    instrument: Callable
    motif: list

    def says(self, length, *melody, vowels=None, seed=1):
        """The melody is in multiples of its own pitch."""
        notes = [(i / (len(melody) - 1), self.pitch * note) for i, note in enumerate(melody)]
        start, end = vowels or 2 * self.vowel
        sound = voice(notes, [(0, start), (1, end)], length, seed=seed)
        return sound * (1 + 0.4 * tone(self.flutter + 0 * clock(length)))

    def plays(self, notes, gap):
        return 0.3 * run(notes, gap, self.instrument, length=0.6)

    def intro(self):
        gap = self.syllable * 1.15
        laugh = [(0.4 + i * gap, self.says(self.syllable, 1.5 - i / 9, 1.3 - i / 9, seed=i + 1)) for i in range(5)]
        return in_room(add(self.plays(self.motif[::-1], 0.13), *laugh), 0.5, 0.25)

    def cast(self):
        call = self.says(0.3, 1, 1.1, 1.5, vowels="m" + self.vowel)
        return in_room(add(call, (0.15, 0.6 * swish(0.45, 700, 4200, 2500)), (0.2, self.plays(self.motif, 0.05))))

    def hit(self):
        return in_room(add(0.7 * thump(110), (0.04, self.says(0.34, 1.7, 1.9, 1.1, vowels="au"))))

    def strike(self):
        gust = 0.7 * swish(0.9, 200, 1400, 2200, attack=0.75)
        roar = self.says(0.8, 0.8, 0.9, 1.4, 1.3, vowels="u" + self.vowel)
        return in_room(add(roar, gust, (0.25, self.plays(self.motif, 0.12))), 0.4, 0.22)


BOSSES = {
    # A gruff old gardener, a cat that purrs even in anger, and a moth that buzzes.
    "Morvath": Boss(115, "o", 0.2, 9, string, ["A2", "C3", "Eb3", "A3"]),
    "Prowlix": Boss(250, "a", 0.15, 26, bar, ["D4", "F4", "G#4", "D5"]),
    "Quibb": Boss(470, "i", 0.1, 70, tine, ["E5", "G5", "Bb5", "E6"]),
}

EFFECTS = {
    name + event: (level, getattr(boss, sound))
    for name, boss in BOSSES.items()
    for event, level, sound in (("Intro", -2, "intro"), ("Cast", -4, "cast"), ("Hit", -2, "hit"), ("Raise", -3, "strike"))
}
