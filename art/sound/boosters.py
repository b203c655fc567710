"""Boosters that come into the sling or onto the board, and the super that waits there."""

from effects import swish, thump
from synth import add, bar, clock, drop, glide, in_room, pitch, swell, tine, tone


def climb(notes, gap, instrument=tine):
    return add(*[(gap * i, instrument(pitch(note), 0.6)) for i, note in enumerate(notes.split())])


def charge(length, *curve):
    """A buzz along a curve of frequencies."""
    return 0.5 * tone(glide(length, *curve)) * (1 + 0.6 * tone(48 + 0 * clock(length))) * swell(length, 0.02, 0.12)


def streak_gift(zap):
    return in_room(add(climb("G4 C5 E5 G5", 0.08, bar), (0.3, 0.7 * zap)))


def upright(length):
    return charge(length, (0, 300), (1, 1200))


def sideways(length):
    return charge(length, (0, 520), (0.3, 760), (0.65, 480), (1, 700))


def super_waits():
    """One breath of a chord. It comes from silence and returns to it, so it loops without a seam."""
    length = 1.2
    chord = sum(level * tone(pitch(note) + 0 * clock(length)) for note, level in (("C4", 1), ("G4", 0.6), ("E5", 0.25)))
    return chord * swell(length, 0.5, 0.6)


EFFECTS = {
    "ColorClearOn": (-6, lambda: in_room(add(thump(150), (0.04, drop(380)), (0.13, drop(520)), (0.2, drop(450))))),
    "HorizontalZapOn": (-7, lambda: in_room(sideways(0.35))),
    "MoreBubbles": (-4, lambda: in_room(add(*[(0.14 * i, drop(f, 0.2)) for i, f in enumerate((440, 554, 660))],
                                            (0.42, 0.6 * tine(pitch("A5")))))),
    "RainbowOn": (-6, lambda: in_room(climb("C5 D5 E5 G5 A5 C6", 0.04))),
    "StarBubble": (-8, lambda: in_room(climb("G5 D6", 0.05))),
    "StarShower": (-5, lambda: in_room(add(0.3 * swish(1.0, 6000, 4000, 1500),
                                           climb("E6 D6 C6 A5 C6 G5 A5 E5 G5 C5", 0.09)), 0.4, 0.3)),
    "StreakHorizontalZap": (-4, lambda: streak_gift(sideways(0.6))),
    "StreakVerticalZap": (-4, lambda: streak_gift(upright(0.6))),
    "SuperFillRate": (-5, lambda: in_room(add(climb("C4 G4 C5 E5 G5 C6", 0.1, bar), 0.25 * swish(0.8, 500, 1500, 4000)))),
    "SuperWaits": (-20, super_waits),
    "VerticalZapOn": (-7, lambda: in_room(upright(0.35))),
}
