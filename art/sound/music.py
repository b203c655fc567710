"""The tunes of the valley: MUSIC names each loop and how it is made.

The level and the boss keep to the tones among which the bubbles pop, so that playing fits the music.
"""

from song import Song

# The valley's own tune: a question that climbs and an answer that comes home.
HOME_CHORDS = "G | Em | C | D | G | Em | Am D | G"
HOME = """D5:1.5 E5:.5 G5:1 B5:1 | B5:1 A5:.5 G5:.5 E5:2 | E5:1.5 D5:.5 C5:1 E5:1 | D5:3 -:1 |
          D5:1.5 E5:.5 G5:1 B5:1 | B5:1 D6:.5 B5:.5 G5:2 | C6:1 B5:.5 A5:.5 F#5:1 A5:1 | G5:3 -:1"""
# The same thought told again, stepping down through the valley.
STROLL_CHORDS = "G | Bm | C | G/B | Am | Em | C D | G"
STROLL = """D5:1 G5:1 B5:1.5 A5:.5 | B5:1 A5:.5 F#5:.5 D5:2 |
            E5:1 G5:1 C6:1.5 A5:.5 | B5:1 A5:.5 G5:.5 D5:2 |
            C5:1 E5:1 A5:1.5 G5:.5 | G5:1 F#5:.5 E5:.5 B4:2 |
            E5:.5 G5:.5 E5:1 F#5:.5 A5:.5 F#5:1 | G5:3 -:1"""
# Shade under the trees: long notes that are answered with little runs.
SHADE_CHORDS = "Em | Em/D | C | G | Am | Bm | C | D"
SHADE_CALL = """B5:3 A5:.5 G5:.5 | G5:2 F#5:1 E5:1 | -:8 |
                C6:3 B5:.5 A5:.5 | B5:2 F#5:1 D5:1 | -:8"""
SHADE_ANSWER = """-:8 | -:.5 E5:.5 G5:.5 C6:.5 E6:1 C6:1 | D6:1 B5:.5 G5:.5 D5:2 |
                  -:8 | -:.5 E5:.5 G5:.5 A5:.5 C6:1 E6:1 | D6:2 A5:1 F#5:1"""
RETURN_CHORDS = "G | Em | C | D | G | C | Am D | G D"
RETURN = """D5:1.5 E5:.5 G5:1 B5:1 | B5:1 A5:.5 G5:.5 E5:2 | E5:1 G5:1 C6:1 E6:1 | D6:3 -:1 |
            D6:1.5 B5:.5 G5:1 B5:1 | C6:1 B5:.5 A5:.5 G5:1 E5:1 | A5:1 C6:.5 A5:.5 F#5:1 A5:1 |
            G5:2 -:1 B4:.5 C5:.5"""


def village():
    song = Song(tempo=92, beats=4, bars=32, seed=1)
    rolling, sparse = "0 2 3 4 3 2 1 2", "0 - 2 - 3 - 2 -"

    song.melody(0, HOME, "tine", 0.62, 0.56)
    song.melody(8, STROLL, "flute", 0.34, 0.42)
    song.melody(16, SHADE_CALL, "flute", 0.32, 0.42)
    song.melody(16, SHADE_ANSWER, "tine", 0.55, 0.6)
    song.melody(24, RETURN, "lute", 0.5, 0.54)
    song.melody(24, RETURN, "flute", 0.17, 0.4, RETURN_CHORDS)

    song.broken(0, HOME_CHORDS, sparse, "harp", 0.23, 0.32)
    song.broken(8, STROLL_CHORDS, rolling, "harp", 0.2, 0.32)
    song.broken(16, SHADE_CHORDS, "0 2 4 2 5 4 2 4", "harp", 0.2, 0.32)
    song.broken(24, RETURN_CHORDS, rolling, "harp", 0.2, 0.32)

    song.bass(0, HOME_CHORDS, "R - - - 5 - - -", 0.5)
    song.bass(8, STROLL_CHORDS, "R - - 5 8 - 5 -", 0.46)
    song.bass(16, SHADE_CHORDS, "R - - - - - 5 -", 0.5)
    song.bass(24, RETURN_CHORDS, "R - - 5 8 - 5 -", 0.46)

    song.drums(4, 12, "seeds", "..o...x.", 0.12, 0.7)
    song.drums(8, 8, "skin", "x.....o.", 0.3)
    song.drums(16, 8, "block", "......o.", 0.12, 0.66)
    song.drums(24, 8, "skin", "x...o.o.", 0.3)
    song.drums(24, 8, "seeds", "..x.o.x.", 0.12, 0.7)
    return song.finished(-25)


def title():
    song = Song(tempo=84, beats=4, bars=28, seed=2)
    gates = "G | C/G | G | D/F#"

    # The gates open, then the tune comes broad and high and all join in.
    song.broken(0, gates, "0 1 2 3 4 5 6 5 4 5 6 7 6 5 4 3", "harp", 0.23, 0.35, "D3", 0.25)
    song.melody(0, "-:2 B5:1 D6:1 | E6:3 -:1 | -:2 D6:1 B5:1 | A5:3 -:1", "tine", 0.45, 0.6)
    song.melody(4, HOME, "flute", 0.36, 0.46)
    song.melody(4, "-:12 | -:1 F#5:.5 A5:.5 D6:1 -:1 | -:12 | -:1 B5:.5 D6:.5 G6:1 -:1", "tine", 0.42, 0.64)
    song.melody(12, SHADE_CALL, "flute", 0.34, 0.42)
    song.melody(12, SHADE_ANSWER, "lute", 0.5, 0.6)
    song.melody(20, RETURN, "flute", 0.3, 0.44)
    song.melody(20, RETURN, "tine", 0.45, 0.58)
    song.melody(20, RETURN, "lute", 0.28, 0.5, RETURN_CHORDS)

    song.broken(4, HOME_CHORDS, "0 2 3 4 5 4 3 2", "harp", 0.22, 0.33)
    song.broken(12, SHADE_CHORDS, "0 2 4 5 6 5 4 2", "harp", 0.21, 0.33)
    song.broken(20, RETURN_CHORDS, "0 2 3 4 5 4 3 2 1 2 3 5 6 5 3 2", "harp", 0.17, 0.33, step=0.25)

    song.bass(0, gates, "R - - - - - - -", 0.45)
    song.bass(4, HOME_CHORDS, "R - - - 5 - - -", 0.5)
    song.bass(12, SHADE_CHORDS, "R - - - 8 - 5 -", 0.5)
    song.bass(20, RETURN_CHORDS, "R - 5 - 8 - 5 -", 0.48)

    song.drums(4, 16, "skin", "x.....o.", 0.3)
    song.drums(12, 8, "seeds", "..o...x.", 0.1, 0.7)
    song.drums(20, 8, "skin", "x..oo.o.", 0.34)
    song.drums(20, 8, "seeds", "..x.o.xo", 0.12, 0.7)
    return song.finished(-24.5, room=1.5, wet=0.28)


def level():
    song = Song(tempo=108, beats=4, bars=32, seed=3)
    first = "C | G/B | Am | F | C | Em | F | G"
    second = "Am | Em | F | C | Dm | Am | F | G"
    third = "F | G | Em | Am | Dm | G | C | G"
    call = """E5:.5 G5:.5 -:.5 E5:.5 C5:1 -:1 | D5:.5 G5:.5 -:.5 D5:.5 B4:1 -:1 |
              C5:.5 E5:.5 A5:1 G5:.5 E5:.5 -:1 | A4:.5 C5:.5 F5:1 C5:1 -:1"""
    answer = """G5:1 E5:.5 C5:.5 -:2 | B4:.5 E5:.5 G5:1 -:2 |
                A5:1 F5:.5 C5:.5 -:1 C5:.5 D5:.5 | D5:1.5 B4:.5 -:2"""
    other_answer = """C6:1 G5:.5 E5:.5 -:2 | B5:.5 G5:.5 E5:1 -:2 |
                      A5:.5 C6:.5 A5:.5 F5:.5 -:2 | G5:1 D5:.5 G5:.5 -:2"""
    long_notes = """E5:3 D5:1 | B4:3 -:1 | C5:2 A4:1 C5:1 | E5:3 -:1 |
                    F5:3 E5:1 | C5:3 -:1 | A4:1 C5:1 F5:2 | G5:2 D5:1 -:1"""
    steps = """A5:.5 C6:.5 A5:.5 F5:.5 -:2 | B5:.5 D6:.5 B5:.5 G5:.5 -:2 |
               G5:.5 B5:.5 G5:.5 E5:.5 -:2 | A5:.5 E5:.5 C5:1 -:2 |
               F5:.5 A5:.5 F5:.5 D5:.5 -:2 | G5:.5 F5:.5 D5:.5 B4:.5 -:2 |
               C5:1.5 E5:.5 G5:1 -:1 | -:2 G4:.5 A4:.5 B4:.5 D5:.5"""

    song.melody(0, call, "lute", 0.46, 0.42)
    song.melody(4, answer, "tine", 0.46, 0.62)
    song.melody(8, call, "lute", 0.46, 0.42)
    song.melody(8, call, "bar", 0.3, 0.55, first)
    song.melody(12, other_answer, "tine", 0.46, 0.62)
    song.melody(16, long_notes, "flute", 0.25, 0.45)
    song.melody(24, steps, "bar", 0.5, 0.58)

    # The pulse: light wood in eighths that never stands in front.
    song.broken(0, f"{first} | {first}", "2 3 4 3 2 4 3 4", "bar", 0.2, 0.35, "C4")
    song.broken(16, second, "0 2 3 4 - 3 2 3", "harp", 0.17, 0.35)
    song.broken(16, second, "2 - 4 - 3 - 4 -", "bar", 0.17, 0.66, "C4")
    song.broken(24, third, "2 - 3 4 - 3 2 -", "harp", 0.19, 0.35, "C4")

    song.bass(0, first, "R - - R - - 5 -", 0.42)
    song.bass(8, first, "R - 5 R - 5 8 -", 0.4)
    song.bass(16, second, "R - - - 5 - - -", 0.44)
    song.bass(24, third, "R - - R - - 5 8", 0.42)

    song.drums(0, 32, "seeds", "o.x.o.x.", 0.09, 0.68)
    song.drums(4, 12, "palm", "....x..o", 0.26, 0.45)
    song.drums(8, 8, "skin", "x..x....", 0.24)
    song.drums(20, 4, "low block", "x.....o.", 0.1, 0.62)
    song.drums(24, 8, "skin", "x..x..o.", 0.24)
    song.drums(24, 8, "block", "..o..o..", 0.09, 0.66)
    return song.finished(-26, room=0.7, wet=0.16)


def boss():
    song = Song(tempo=76, beats=4, bars=24, seed=4)
    first = "Am | Am/G | F | Em | Am | Am/G | Dm | E5"
    second = "Dm | Am/C | F | G | Dm | Am/C | F | E5"
    step = "A3:1 C4:.5 B3:.5 E4:2 | D4:1 C4:.5 B3:.5 G3:2 | A3:1 C4:.5 E4:.5 F4:2 | E4:1 D4:.5 B3:.5 G3:2"
    threat = "A3:1 C4:.5 B3:.5 E4:2 | E4:1 G4:.5 E4:.5 C4:2 | D4:1 F4:.5 A4:.5 F4:2 | E4:2 B3:1 -:1"
    moan = "A4:3 F4:1 | E4:2 C4:2 | -:8 | A4:2 D5:2 | C5:3 A4:1 | -:8"
    reply = """-:8 | F4:.5 A4:.5 C5:1 A4:2 | G4:.5 B4:.5 D5:1 B4:2 |
               -:8 | A4:.5 F4:.5 C4:1 F4:2 | E4:1 B3:1 E4:1 -:1"""

    song.melody(0, f"{step} | {threat}", "lute", 0.5, 0.44)
    song.melody(8, moan, "flute", 0.3, 0.4)
    song.melody(8, reply, "bar", 0.55, 0.6)
    song.melody(16, f"{step} | {threat}", "lute", 0.46, 0.44)
    song.melody(16, f"{step} | {threat}", "flute", 0.18, 0.58, first)

    song.broken(0, first, "0 - 1 - 2 - 1 -", "harp", 0.23, 0.62, "E3")
    song.broken(8, second, "0 1 2 3 2 1 2 1", "harp", 0.21, 0.62, "E3")
    song.broken(16, first, "0 2 1 2 3 2 1 2", "harp", 0.21, 0.62, "E3")

    song.bass(0, first, "R - - R R - 5 -", 0.55)
    song.bass(8, second, "R - - - R - 5 -", 0.55)
    song.bass(16, first, "R - R R - R 5 8", 0.52)

    song.drums(0, 24, "skin", "x..x....", 0.5, 0.48)
    song.drums(4, 20, "palm", "....x..o", 0.3, 0.56)
    song.drums(8, 16, "low block", "......o.", 0.14, 0.35)
    song.drums(16, 8, "seeds", "o.o.x.oo", 0.1, 0.68)
    return song.finished(-24.5, room=1.6, wet=0.26, dark=2200)


def event_map():
    song = Song(tempo=126, beats=3, bars=48, seed=5)
    first = "F | C/E | Dm | Bb | F | Gm | C | C | F | C/E | Dm | Bb | F/C | C7 | F | F"
    last = first.removesuffix("F") + "C7"
    second = "Dm | Dm | Gm | Gm | C | C7 | F | F | Bb | Bb | Am | Dm | Gm | C7 | C | C7"
    road = """C5:1 F5:1 A5:1 | G5:2 E5:1 | F5:1 A5:1 D6:1 | D6:1 Bb5:2 |
              A5:2 C5:1 | Bb4:1 D5:1 G5:1 | E5:2 G5:1 | C5:2 -:1 |
              C5:1 F5:1 A5:1 | G5:2 E5:1 | F5:1 A5:1 D6:1 | D6:1 Bb5:1 F5:1 |
              A5:1 G5:.5 F5:.5 C5:1 | E5:1 G5:1 Bb5:1 | A5:1 F5:2 | -:3"""
    hills = """F5:2 E5:1 | D5:3 | G5:2 F5:1 | D5:3 | -:12 |
               D6:2 C6:1 | Bb5:3 | C6:2 A5:1 | A5:2 F5:1 | -:12"""
    echoes = """-:12 | E5:1 G5:1 C6:1 | Bb5:2 G5:1 | A5:1 C6:.5 A5:.5 F5:1 | C5:2 -:1 |
                -:12 | Bb5:1 A5:1 G5:1 | E5:1 G5:1 Bb5:1 | C6:2 G5:1 | -:1 C5:.5 D5:.5 E5:1"""

    song.melody(0, road, "lute", 0.42, 0.45)
    song.melody(14, "-:3 | F5:.5 A5:.5 C6:1 -:1", "tine", 0.4, 0.62)
    song.melody(16, hills, "flute", 0.3, 0.42)
    song.melody(16, echoes, "tine", 0.5, 0.62)
    song.melody(32, road, "bar", 0.5, 0.52)
    song.melody(32, road, "flute", 0.18, 0.4, last)
    song.melody(46, "-:3 | C6:.5 A5:.5 G5:.5 F5:.5 E5:1", "tine", 0.4, 0.62)

    song.broken(0, first, "- 2 3", "harp", 0.23, 0.34, step=1)
    song.broken(0, first, "- 4 4", "harp", 0.16, 0.34, step=1)
    song.broken(16, second, "0 2 3 4 3 2", "harp", 0.2, 0.34)
    song.broken(32, last, "0 2 3 4 5 4", "harp", 0.2, 0.34)

    song.bass(0, first, "R - -", 0.48, step=1)
    song.bass(16, second, "R - 5", 0.44, step=1)
    song.bass(32, last, "R - 5", 0.44, step=1)

    song.drums(8, 40, "seeds", "..o.x.", 0.1, 0.7)
    song.drums(8, 8, "palm", "..x...", 0.16, 0.55)
    song.drums(32, 16, "skin", "x...o.", 0.26)
    song.drums(32, 16, "low block", "....o.", 0.08, 0.64)
    return song.finished(-25)


def zinnet():
    """For levels with the gardener of the bell-flowers: water drips from leaf to leaf."""
    song = Song(tempo=100, beats=4, bars=28, seed=6)
    gate = "C | F/C | C | G"
    garden = "C | Em | F | G | C | Am | F G | C"
    shade = "Am | F | C | G | Am | F | Dm | G"
    drops = """G5:.5 -:.5 E5:.5 G5:.5 C6:1 -:1 | B5:.5 G5:.5 E5:1 -:2 |
               A5:.5 -:.5 F5:.5 A5:.5 C6:1 A5:1 | G5:1 D5:1 -:2 |
               G5:.5 -:.5 E5:.5 G5:.5 C6:1 E6:1 | C6:.5 A5:.5 E5:1 -:2 |
               F5:.5 A5:.5 C6:1 B5:.5 G5:.5 D5:1 | E5:1 C5:2 -:1"""
    stroll = """E5:2 A5:2 | C6:1 A5:1 F5:2 | G5:2 E5:1 C5:1 | D5:3 -:1 |
                E5:2 A5:2 | C6:1 A5:1 F5:2 | F5:1 E5:1 D5:1 A4:1 | B4:3 -:1"""
    ripples = """-:4 | -:8 | -:2 G5:.5 B5:.5 D6:1 | -:4 | -:8 | -:2 D5:.5 G5:.5 B5:1"""

    song.melody(4, drops, "bar", 0.46, 0.56)
    song.melody(12, stroll, "flute", 0.26, 0.44)
    song.melody(12, ripples, "tine", 0.42, 0.64)
    song.melody(20, drops, "lute", 0.42, 0.44)
    song.melody(20, drops, "tine", 0.28, 0.6, garden)

    song.broken(0, gate, "0 2 4 5 4 2 4 2", "harp", 0.22, 0.34, "C4")
    song.broken(4, garden, "0 - 2 4 - 2 3 -", "harp", 0.19, 0.34)
    song.broken(12, shade, "0 2 3 4 5 4 3 2", "harp", 0.19, 0.34)
    song.broken(20, garden, "0 2 3 4 3 2 4 2", "harp", 0.19, 0.34)

    song.bass(0, gate, "R - - - - - 5 -", 0.4)
    song.bass(4, garden, "R - - 5 - - 8 -", 0.42)
    song.bass(12, shade, "R - - - 5 - - -", 0.44)
    song.bass(20, garden, "R - 5 - 8 - 5 -", 0.42)

    song.drums(2, 26, "seeds", "o.x.o.x.", 0.09, 0.68)
    song.drums(4, 24, "block", "..o...o.", 0.08, 0.62)
    song.drums(8, 4, "skin", "x.....o.", 0.22)
    song.drums(20, 8, "skin", "x..x..o.", 0.24)
    return song.finished(-26, room=0.9, wet=0.2)


MUSIC = {"Village": village, "Title": title, "Level": level, "Boss": boss, "EventMap": event_map}
# What players download.
BUNDLED = {"Zinnet": zinnet}
