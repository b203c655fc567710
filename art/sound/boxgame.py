"""The box game: boxes that land, open and go off, and Fizzo's tune."""

from effects import run, swish, thump
from song import Song
from synth import add, bar, block, breath, drop, pitch, tine

TIPTOE_CHORDS = "Dm | A | Dm | A | Gm | Dm | E A | Dm"
TIPTOE = """D5:.5 -:.5 F5:.5 -:.5 A5:.5 G#5:.5 A5:1 | E5:.5 -:.5 C#5:.5 -:.5 A4:1 -:1 |
            D5:.5 -:.5 F5:.5 -:.5 A5:.5 Bb5:.5 A5:.5 F5:.5 | E5:1 A5:.5 -:2.5 |
            Bb5:.5 -:.5 G5:.5 -:.5 D5:.5 E5:.5 G5:1 | A5:.5 -:.5 F5:.5 -:.5 D5:1 -:1 |
            E5:.5 G#5:.5 B5:1 A5:.5 E5:.5 C#5:1 | D5:1 -:3"""
PEEK_CHORDS = "F | C | Bb | F | Gm | Dm | Bb | A"
PEEK = """C5:1 F5:1 A5:1.5 F5:.5 | G5:1 E5:.5 G5:.5 C6:1 -:1 | D6:1 Bb5:.5 F5:.5 D5:1 F5:1 | A5:2 -:2 |
          G5:.5 A5:.5 Bb5:1 D6:1 Bb5:1 | A5:.5 G5:.5 F5:1 D5:1 -:1 | F5:1 D5:1 Bb4:1 D5:1 | C#5:1 E5:1 A5:1 -:1"""


def tune():
    """Somebody sneaks about on tiptoe, and peeks under a lid."""
    song = Song(tempo=116, beats=4, bars=32, seed=21)
    verses = ((TIPTOE, TIPTOE_CHORDS, "bar", 0.5), (PEEK, PEEK_CHORDS, "flute", 0.3),
              (TIPTOE, TIPTOE_CHORDS, "lute", 0.5), (PEEK, PEEK_CHORDS, "tine", 0.5))
    for i, (melody, chords, instrument, gain) in enumerate(verses):
        song.melody(8 * i, melody, instrument, gain, 0.56)
        song.broken(8 * i, chords, "0 - 2 - 1 - 2 -" if i % 2 == 0 else "0 1 2 3 2 1 2 1", "harp", 0.18, 0.32)
        song.bass(8 * i, chords, "R - - - 5 - - -", 0.48)
    song.drums(0, 32, "block", "..o...o.", 0.12, 0.68)
    song.drums(8, 24, "seeds", ".o.o.o.x", 0.09, 0.3)
    song.drums(16, 16, "skin", "x...o...", 0.28)
    return song.finished(-25)


def lands():
    return add(0.8 * block(360, 0.1), 0.6 * thump(130, 0.1))


def opens():
    return add(drop(420, 0.1, 1.1), 0.4 * swish(0.2, 700, 2400, 1600), (0.1, 0.7 * run(["F5", "A5", "D6"], 0.06, tine)))


def goes_off():
    """A soft bang, and a tune that falls over."""
    tumble = ((0.3 + 0.13 * i, 0.45 * bar(pitch(note), 0.5)) for i, note in enumerate(("A4", "G#4", "G4", "D4")))
    return add(1.2 * thump(75, 0.4), 1.4 * breath(0.5, 700, 1.4, 0.005, 0.45), *tumble)


EFFECTS = {
    "BoxLand": (-9, lands),
    "BoxOpen": (-3, opens),
    "BoxBomb": (-1, goes_off),
}
MUSIC = {"BoxGame": tune}
