"""What is heard on the village's mat."""

from effects import run, swish, thump
from synth import add, bar, block, drop, pitch, tine, whistle


def pick_up():
    return add(drop(380, 0.12, 1.0), (0.02, 0.3 * swish(0.16, 600, 1600, 2200)))


def put_down():
    return add(thump(120, 0.14), 0.4 * block(330, 0.08), (0.09, 0.25 * thump(150, 0.08)))


def land():
    return add(thump(100, 0.2), (0.02, 0.3 * swish(0.25, 1500, 900, 500)), (0.08, 0.5 * run(["G4", "D5"], 0.07, bar)))


def construction():
    """The mallet falls three times a second, with a saw between its blows."""
    blows = [(0.1 + i / 3, add(block(f, 0.1), 0.5 * thump(150, 0.07))) for i, f in enumerate((520, 580, 520, 620, 580, 700))]
    saw = [(0.2 + i / 3, 0.22 * swish(0.17, 1400 + 500 * (i % 2), 2200, 1900 - 500 * (i % 2))) for i in range(5)]
    return add(*blows, *saw)


def built():
    return add(0.4 * swish(0.25, 500, 1800, 900), (0.03, run(["G4", "B4", "D5", "G5"], 0.055, bar)), (0.25, 0.5 * tine(pitch("B5"), 0.9)))


def stored():
    """Into a wicker basket."""
    return add(0.7 * drop(520, 0.1, 0.5), (0.07, 0.6 * thump(140, 0.1)), (0.07, 0.5 * block(440, 0.07)), (0.14, 0.4 * bar(pitch("G4"), 0.4)))


def celebrate():
    tune = ((0, "D5", 0.11), (0.12, "G5", 0.11), (0.24, "B5", 0.11), (0.38, "D6", 0.36))
    return add(*((at, 0.6 * whistle(pitch(note), length)) for at, note, length in tune), (0.36, 0.6 * run(["G3", "D4", "B4", "G5"], 0.02)))


EFFECTS = {
    "NpcPickUp": (-7, pick_up),
    "NpcDrop": (-6, put_down),
    "NpcLand": (-4, land),
    "NpcConstruction": (-5, construction),
    "NpcBuilt": (-3, built),
    "NpcStored": (-5, stored),
    "NpcCelebrate": (-3, celebrate),
}
