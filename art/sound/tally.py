"""The tally of a won level, in the key of the win's fanfare."""

from effects import run, swish, thump
from song import Song
from synth import add, bar, block, drop, pitch, tine, whistle


def opens():
    """A roll on the drum, and the card is there."""
    roll = [(0.045 * i, (0.15 + 0.05 * i) * thump(130, 0.07)) for i in range(7)]
    chord = run(["G3", "D4", "B4", "D5", "G5"], 0.015, length=1.3)
    return add(*roll, (0.33, 0.7 * thump(90, 0.18)), (0.33, 0.6 * chord), (0.36, 0.4 * tine(pitch("B5"), 0.9)))


def settles():
    return add(0.6 * whistle(pitch("D5"), 0.14), (0.14, 0.6 * whistle(pitch("G5"), 0.4, 2)), (0.14, 0.4 * bar(pitch("G4"))))


def buttons():
    return add(0.4 * swish(0.18, 700, 1800, 1400), (0.12, 0.5 * block(620, 0.08)), (0.2, 0.6 * block(830, 0.1)))


def total():
    """The counter has arrived."""
    return add(0.4 * block(900, 0.06), run(["B5", "D6", "G6"], 0.03, tine), (0.16, 0.3 * run(["D7", "B6", "G6"], 0.06, tine, 0.7)))


def berries():
    """They tumble into a basket."""
    falls = ((0, 360), (0.09, 450), (0.15, 400), (0.24, 540), (0.3, 480), (0.39, 620))
    return add(*((at, drop(frequency, 0.1, 0.9)) for at, frequency in falls), (0.42, 0.4 * bar(pitch("D5"), 0.5)))


def afterglow():
    """Hums along while the player looks at the berries."""
    song = Song(tempo=104, beats=3, bars=16, seed=12)
    chords = "G | C | G | D | Em | C | D | G"
    tune = "B5:2 G5:1 | E5:1 G5:1 C6:1 | B5:1.5 A5:.5 G5:1 | A5:2 -:1 | G5:1 B5:1 E6:1 | C6:2 G5:1 | F#5:1 A5:1 D5:1 | G5:2 -:1"
    song.melody(0, tune, "tine", 0.45, 0.56)
    song.melody(8, tune, "flute", 0.26, 0.44)
    song.broken(0, f"{chords} | {chords}", "0 2 3 4 3 2", "harp", 0.2, 0.34)
    song.bass(0, f"{chords} | {chords}", "R - 5", 0.42, step=1)
    song.drums(8, 8, "seeds", "..o.x.", 0.09, 0.68)
    return song.finished(-26)


EFFECTS = {
    "TallyOpen": (-1, opens),
    "TallySettles": (-4, settles),
    "TallyButtons": (-7, buttons),
    "TallyTotal": (-3, total),
    "TallyBerries": (-4, berries),
}
MUSIC = {"Tally": afterglow}
