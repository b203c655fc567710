"""The tunes that players download for levels: one for each helper, one for the bosses, one for the village."""

from song import Song


def theme(song, chords, tune, lead, second, pulse, bass, drums):
    """Eight bars three times: the tune, the tune far away over a harp, the tune with all joining in."""
    song.melody(0, tune, lead, 0.46, 0.45)
    song.melody(8, tune, "flute", 0.24, 0.56)
    song.melody(16, tune, second, 0.44, 0.56)
    song.melody(16, tune, lead, 0.24, 0.42, chords)
    for bar, figure in ((0, pulse), (8, "0 2 3 4 5 4 3 2"), (16, pulse)):
        song.broken(bar, chords, figure, "harp", 0.19, 0.34)
        song.bass(bar, chords, "R - - - 5 - - -" if bar == 8 else bass, 0.43)
    song.drums(0, 24, "seeds", "o.x.o.x.", 0.09, 0.68)
    for bar, bars in ((4, 4), (16, 8)):
        song.drums(bar, bars, *drums)
    return song.finished(-26, room=0.9, wet=0.2)


def brunko():
    """Heavy steps, in good humour."""
    tune = """C4:1 E4:.5 G4:.5 C5:1 G4:1 | A4:1 F4:1 C4:1 -:1 | E4:1 G4:.5 E4:.5 C4:1 E4:1 | D4:2 G4:1 -:1 |
              A4:1 C5:.5 A4:.5 E4:2 | F4:1 A4:1 C5:1 A4:1 | G4:1 B4:.5 G4:.5 D4:1 G4:1 | E4:1 C4:2 -:1"""
    song = Song(tempo=92, beats=4, bars=24, seed=7)
    return theme(song, "C | F | C | G | Am | F | G | C", tune, "lute", "bar", "0 - 2 - 0 - 3 -", "R - R - 5 - R -", ("skin", "x...x.o.", 0.32))


def tumbo():
    """Rolls downhill and bounces."""
    tune = """A5:.5 F5:.5 C5:.5 F5:.5 A5:1 -:1 | G5:.5 E5:.5 C5:.5 E5:.5 G5:1 -:1 |
              F5:.5 D5:.5 B4:.5 D5:.5 G5:1 B5:1 | C6:1 G5:.5 E5:.5 -:2 |
              A5:.5 C6:.5 -:.5 A5:.5 F5:1 -:1 | E5:.5 A5:.5 -:.5 E5:.5 C5:1 -:1 |
              D5:.5 F5:.5 A5:1 G5:.5 D5:.5 B4:1 | C5:1 E5:.5 G5:.5 -:2"""
    song = Song(tempo=96, beats=4, bars=24, seed=8)
    return theme(song, "F | C | G | C | F | Am | Dm G | C", tune, "bar", "tine", "0 3 2 3 0 4 2 4", "R - - R 8 - 5 -", ("palm", "..x..ox.", 0.24))


def quillo():
    """Wonders, and then knows."""
    tune = """E5:1.5 A5:.5 C6:1 -:1 | B5:1.5 G5:.5 E5:1 -:1 | A5:.5 G5:.5 F5:1 C6:2 | G5:3 -:1 |
              F5:1.5 A5:.5 D6:1 -:1 | C6:1.5 A5:.5 E5:1 -:1 | F5:1 A5:1 C6:.5 A5:.5 F5:1 | D5:1 G5:1 B5:1 -:1"""
    song = Song(tempo=88, beats=4, bars=24, seed=9)
    return theme(song, "Am | Em | F | C | Dm | Am | F | G", tune, "tine", "lute", "2 - 4 3 - 2 4 -", "R - - 5 - - 8 -", ("block", "..o..o..", 0.1))


def boss():
    """Creeps up on tiptoe, and pounces."""
    tune = """A4:.5 -:.5 A4:.5 B4:.5 C5:1 E5:1 | F5:.5 E5:.5 C5:1 A4:1 -:1 | D5:.5 -:.5 D5:.5 E5:.5 F5:1 A5:1 | E5:1.5 B4:.5 E4:1 -:1 |
              A5:1 E5:.5 C5:.5 A4:1 C5:1 | B4:.5 D5:.5 G5:1 D5:1 B4:1 | C5:.5 F5:.5 A5:1 F5:.5 D5:.5 A4:1 | B4:1 E5:.5 E5:.5 E4:1 -:1"""
    song = Song(tempo=116, beats=4, bars=24, seed=10)
    song.drums(0, 24, "low block", "...o..o.", 0.12, 0.35)
    song.drums(0, 4, "skin", "x.......", 0.4)
    chords = "Am | F | Dm | Em | Am | G | F Dm | Em"
    return theme(song, chords, tune, "lute", "bar", "0 0 2 0 1 0 2 1", "R - R R - R 5 -", ("skin", "x..x..xo", 0.42))


def collection():
    """An evening walk past all that has been built."""
    tune = """F#5:1 A5:1 D6:1.5 A5:.5 | B5:1.5 A5:.5 G5:1 D5:1 | F#5:1 D5:.5 F#5:.5 B5:2 | A5:1.5 E5:.5 C#5:1 -:1 |
              D5:.5 G5:.5 B5:1 D6:1 B5:1 | A5:1.5 F#5:.5 D5:2 | E5:1 G5:.5 B5:.5 A5:1 C#5:1 | D5:3 -:1"""
    song = Song(tempo=80, beats=4, bars=24, seed=11)
    chords = "D | G | Bm | A | G | D | Em A | D"
    return theme(song, chords, tune, "tine", "flute", "0 - 2 3 - 4 3 -", "R - - - 5 - 8 -", ("palm", "....o..o", 0.14))


BUNDLED = {"Brunko": brunko, "Tumbo": tumbo, "Quillo": quillo, "Boss": boss, "CollectionThemeMusic": collection}
