"""The short sounds: EFFECTS names each with its level in decibels against the others, and how it is made."""

import numpy as np

from synth import (
    add,
    bar,
    below,
    block,
    breath,
    clock,
    drop,
    glide,
    hill,
    modes,
    noise,
    pitch,
    shaped,
    string,
    swell,
    tine,
    tone,
    voice,
    whistle,
)

POP_NOTES = ["C5", "D5", "E5", "G5", "A5", "C6", "D6", "E6"]


def run(notes, gap, instrument=string, fade=1.0, **how):
    """Notes one after the other, ringing into each other."""
    return add(*((i * gap, fade**i * instrument(pitch(note), **how)) for i, note in enumerate(notes)))


def thump(frequency, length=0.12):
    """A soft, low body under a knock, with overtones that a telephone can still sound."""
    t = clock(length)
    curve = frequency * (1 + 0.5 * np.exp(-t / 0.012))
    body = tone(curve) + 0.5 * tone(2 * curve) + 0.3 * tone(3 * curve)
    return body * np.exp(-t / (length / 4)) * swell(length, 0.002, 0.02)


def swish(length, start, peak, end, seed=1, attack=0.4):
    """Air that passes by."""
    centre = glide(length, (0, start), (attack, peak), (1, end))
    return breath(length, centre, 0.8, length * attack, length * (1 - attack), seed)


def button_press():
    return add(0.9 * block(430, 0.1), 0.5 * thump(150, 0.08))


def button_release():
    return add(0.7 * block(640, 0.09), (0.008, 0.25 * drop(900, 0.05, 0.4)))


def popup_open():
    return add(
        1.2 * swish(0.28, 350, 1500, 900, 2, 0.6),
        (0.05, 0.5 * tine(pitch("G4"), 0.6)),
        (0.13, 0.5 * tine(pitch("D5"), 0.7)),
    )


def popup_close():
    return add(
        1.2 * swish(0.24, 1300, 700, 300, 3, 0.25),
        (0.02, 0.45 * tine(pitch("D5"), 0.4)),
        (0.09, 0.45 * tine(pitch("G4"), 0.5)),
    )


def toggle():
    return add(0.6 * block(520, 0.08), (0.055, 0.9 * block(780, 0.09)))


def tab():
    return add(0.8 * swish(0.09, 900, 2200, 1500, 4), (0.03, 0.8 * block(900, 0.07)))


def error():
    first = add(0.8 * bar(pitch("D4"), 0.2), 0.9 * block(360, 0.12))
    second = add(0.8 * bar(pitch("A3"), 0.25), 0.9 * block(290, 0.12))
    return add(first, (0.12, second))


def coin():
    return add(0.35 * block(1500, 0.05), 0.7 * tine(pitch("B5"), 0.25), (0.065, tine(pitch("E6"), 0.6)))


def berry():
    return add(drop(380, 0.11, 1.1), (0.045, 0.45 * tine(pitch("A5"), 0.4)))


def heart():
    beat = add(thump(110, 0.16), 0.3 * block(240, 0.1))
    warm = add(
        0.35 * string(pitch("F4"), 0.9), 0.35 * string(pitch("A4"), 0.9), (0.02, 0.4 * tine(pitch("C5"), 0.9))
    )
    return add(0.8 * beat, (0.14, beat), (0.14, warm))


def star(number):
    roots = [["G4", "B4", "D5"], ["A4", "D5", "F#5"], ["B4", "D5", "G5", "B5"]][number - 1]
    sparkle = [
        (0.16 + 0.045 * i, 0.16 * tine(pitch(n), 0.5))
        for i, n in enumerate(["D6", "G6", "B6", "D7"][: number + 1])
    ]
    return add(
        0.5 * block(500, 0.1),
        run(roots, 0.035, length=1.0),
        (0.1, 0.7 * tine(pitch(roots[-1]) * 2, 0.9)),
        *sparkle,
    )


def counter_tick():
    return add(0.6 * block(1050, 0.045, 1.6), 0.3 * drop(1300, 0.03, 0.2))


def reward():
    harp = run(["G4", "B4", "D5", "E5", "G5", "B5"], 0.06, length=1.3)
    return add(harp, (0.34, 0.45 * whistle(pitch("D6"), 0.55)), (0.36, 0.6 * tine(pitch("G5"), 1.0)))


def chest_open():
    # A hinge sticks and slips, faster and faster.
    slips, at = [], 0.0
    for i in range(26):
        slips.append((at, (0.12 + 0.012 * i) * block(310 + 11 * i, 0.05, 1.3)))
        at += 0.034 * 0.95**i
    lid = add(0.8 * thump(110, 0.15), 0.5 * block(260, 0.12))
    harp = run(["D5", "F#5", "A5", "B5", "D6", "F#6"], 0.045, length=0.9, fade=0.95)
    return add(*slips, (at + 0.02, lid), (at + 0.08, 0.6 * harp))


def bubble_shoot():
    puff = breath(0.12, glide(0.12, (0, 1500), (1, 450)), 0.9, 0.006, 0.1, 5)
    cork = (
        tone(glide(0.09, (0, 260), (0.5, 620), (1, 680)))
        * np.exp(-clock(0.09) / 0.024)
        * swell(0.09, 0.003, 0.02)
    )
    return add(1.1 * puff, cork)


def wall_bounce():
    return add(0.9 * bar(pitch("E4"), 0.14), 0.35 * block(560, 0.07), (0.006, 0.35 * drop(520, 0.06, 0.3)))


def land():
    return add(0.8 * drop(560, 0.07, 0.25), 0.35 * block(400, 0.06), 0.3 * thump(170, 0.06))


def swap():
    return add(
        swish(0.16, 500, 1300, 700, 6),
        (0.01, 0.6 * drop(430, 0.08, 0.7)),
        (0.085, 0.7 * drop(640, 0.09, 0.5)),
    )


def pop(step):
    note = pitch(POP_NOTES[step])
    skin = shaped(noise(0.03, 8), hill(3000, 0.8)) * np.exp(-clock(0.03) / 0.004)
    return add(1.0 * skin, 0.9 * drop(note * 0.72, 0.08, 0.55, 0.018), (0.004, 0.6 * tine(note, 0.4, 0.4)))


def fall():
    return add(
        *((i * 0.062, 0.9**i * drop(f, 0.1, 0.35)) for i, f in enumerate([760, 610, 480, 370])),
        (0.2, 0.5 * thump(140, 0.1)),
    )


def miss():
    return add(0.6 * bar(pitch("G3"), 0.15), 0.8 * block(310, 0.1), 0.35 * thump(115, 0.1))


def low_shots():
    knock = add(0.5 * block(420, 0.1), 0.7 * string(pitch("E4"), 0.5), 0.5 * string(pitch("A4"), 0.5))
    return add(
        knock, (0.17, 0.8 * knock), (0.34, 0.7 * string(pitch("C5"), 0.7)), (0.34, 0.5 * block(420, 0.1))
    )


def firework_start():
    climb = glide(0.75, (0, 480), (1, 1500))
    flute = tone(climb * (1 + 0.012 * np.sin(2 * np.pi * 17 * clock(0.75)))) * swell(0.75, 0.12, 0.3)
    return add(0.5 * thump(120, 0.12), 0.28 * flute, 1.1 * breath(0.75, climb * 1.6, 0.5, 0.05, 0.3, 9))


def firework_burst():
    boom = shaped(noise(0.5, 10), below(260, 6)) * np.exp(-clock(0.5) / 0.09) * swell(0.5, 0.004, 0.1)
    chance = np.random.default_rng(11)
    sparks = [
        (
            0.05 + 0.55 * chance.random() ** 1.3,
            0.3 * chance.uniform(0.3, 1) * tine(pitch(chance.choice(["G5", "B5", "D6", "E6", "G6"])), 0.35),
        )
        for _ in range(16)
    ]
    crackle = [
        (0.06 + 0.5 * chance.random(), 0.12 * block(chance.uniform(1200, 2600), 0.03, 2)) for _ in range(22)
    ]
    return add(1.6 * boom / np.abs(boom).max(), 0.8 * thump(75, 0.3), *sparks, *crackle)


def win():
    chords = [(0.0, ["C4", "E4", "G4"]), (0.3, ["D4", "F#4", "A4"]), (0.6, ["G3", "D4", "G4", "B4"])]
    plucked = [
        (at + 0.018 * i, 0.5 * string(pitch(n), 1.9)) for at, notes in chords for i, n in enumerate(notes)
    ]
    tune = [(0.0, "G5", 0.16), (0.15, "A5", 0.16), (0.3, "A5", 0.16), (0.45, "C6", 0.16), (0.6, "B5", 0.95)]
    song = [(at, 0.45 * whistle(pitch(n), length, i)) for i, (at, n, length) in enumerate(tune)]
    bells = [(at, 0.35 * tine(pitch(n), 0.8)) for at, n, _ in tune]
    run_up = (0.75, 0.3 * run(["D5", "G5", "B5", "D6", "G6"], 0.07, tine))
    drums = [(at, 0.6 * thump(90, 0.16)) for at in (0, 0.3, 0.6)]
    return add(*plucked, *song, *bells, run_up, *drums)


def lose():
    tune = [(0.0, "E4"), (0.28, "D4"), (0.56, "C4"), (0.92, "A3")]
    strings = [(at, 0.8 * string(pitch(n), 1.3, 0.55)) for at, n in tune]
    under = [
        (0.0, 0.45 * string(pitch("A2"), 1.2, 0.6)),
        (0.92, 0.5 * string(pitch("F2"), 1.5, 0.6)),
        (0.94, 0.35 * string(pitch("C4"), 1.4, 0.6)),
    ]
    sigh = 0.8 * voice([(0, 330), (0.3, 300), (1, 215)], [(0, "o"), (1, "m")], 0.7, 0.5, 12)
    return add(*strings, *under, (0.95, 0.3 * sigh), (0.92, 0.4 * thump(80, 0.2)))


def morph():
    t = clock(0.5)
    wobble = tone(glide(0.5, (0, 260), (1, 540)) * (1 + 0.18 * np.sin(2 * np.pi * 11 * t))) * swell(
        0.5, 0.04, 0.2
    )
    bubbles = [(0.05 + i * 0.07, 0.45 * drop(320 + 70 * i, 0.09, 0.6)) for i in range(5)]
    return add(0.35 * wobble, *bubbles, (0.4, 0.5 * tine(pitch("A5"), 0.5)))


def transform():
    harp = run(["E4", "G4", "B4", "D5", "E5", "G5", "B5", "D6"], 0.042, length=0.8)
    return add(
        1.0 * swish(0.5, 300, 1800, 2400, 13, 0.7),
        0.5 * harp,
        (0.38, 0.7 * tine(pitch("E6"), 0.8)),
        (0.38, 0.5 * thump(160, 0.1)),
    )


def swoosh():
    return swish(0.32, 350, 1600, 500, 14, 0.45)


def rustle():
    """Dry leaves that are pushed aside."""
    chance = np.random.default_rng(26)
    leaves = [
        (at, chance.uniform(0.4, 1) * breath(0.07, chance.uniform(1800, 4200), 0.7, 0.004, 0.05, 27 + i))
        for i, at in enumerate(np.linspace(0, 0.2, 9) + chance.uniform(0, 0.02, 9))
    ]
    return add(0.5 * swish(0.3, 900, 2600, 1200, 28, 0.3), *leaves, 0.3 * block(520, 0.05))


def chirp():
    """Two calls of a small bird, and its wings."""
    calls = [
        (at, 0.8 * tone(glide(length, (0, low), (0.4, high), (1, low * 1.1))) * swell(length, 0.012, 0.04))
        for at, length, low, high in ((0, 0.07, 1800, 2500), (0.1, 0.1, 1950, 2800))
    ]
    wings = [(0.08 + 0.07 * i, 0.7 * 0.8**i * swish(0.06, 400, 1000, 500, 29 + i)) for i in range(6)]
    return add(*calls, *wings)


def ice_crack():
    chance = np.random.default_rng(15)
    splits = []
    for at in [0, 0.018, 0.05, 0.075, 0.13, 0.16, 0.21]:
        glassy = modes(
            chance.uniform(1100, 2300), [(1, 1, 0.03), (1.71, 0.5, 0.02), (2.43, 0.3, 0.012)], 0.12, 0.0006
        )
        splits.append((at, chance.uniform(0.3, 0.8) * glassy))
    snap = shaped(noise(0.1, 16), hill(1600, 1.0)) * np.exp(-clock(0.1) / 0.012)
    return shaped(add(0.5 * snap, 0.7 * block(380, 0.1), *splits), below(5500))


def spike(out):
    length = 0.16
    shaft = swish(length, 700, 2600, 3000, 17, 0.5) if out else swish(length, 2800, 1800, 500, 18, 0.3)
    ends = (0.08, 0.9 * block(880, 0.1)) if out else (0.11, 0.9 * block(330, 0.1))
    return add(shaft, ends, (ends[0], 0.35 * thump(210 if out else 120, 0.08)))


def fireball():
    length = 0.85
    t = clock(length)
    flicker = shaped(noise(length, 19), below(22, 6))
    roar = breath(length, glide(length, (0, 260), (0.3, 800), (1, 260)), 1.1, 0.12, 0.5, 20)
    return add(
        roar * (1 + 0.5 * np.clip(flicker / np.std(flicker), -1.5, 2)),
        0.35 * tone(70 + 25 * np.exp(-t / 0.2)) * swell(length, 0.08, 0.6),
    )


def meter_fill():
    # A vessel that fills: the air left in it sounds higher and higher.
    length = 1.0
    chance = np.random.default_rng(21)
    drops = [
        (
            at,
            chance.uniform(0.25, 0.6)
            * drop((330 + 520 * at / length) * chance.uniform(0.9, 1.12), 0.07, 0.4),
        )
        for at in np.arange(0, length - 0.07, 0.042)
        + chance.uniform(0, 0.02, 23)[: len(np.arange(0, length - 0.07, 0.042))]
    ]
    return add(0.14 * tone(glide(length, (0, 330), (1, 880))) * swell(length, 0.08, 0.15), *drops)


def meter_full():
    return add(
        0.5 * block(620, 0.08),
        run(["C5", "E5", "G5"], 0.03, tine),
        (0.1, 0.6 * tine(pitch("C6"), 0.9)),
        0.4 * drop(700, 0.1, 0.6),
    )


def level_start():
    return add(
        run(["D4", "A4", "D5"], 0.12, bar),
        (0.24, 0.5 * string(pitch("F#4"), 0.9)),
        (0.24, 0.5 * string(pitch("D4"), 0.9)),
        (0.36, 0.5 * tine(pitch("A5"), 0.7)),
    )


def text_tick():
    return add(0.6 * bar(520, 0.035), 0.3 * block(700, 0.03, 2))


def wumple_happy():
    first = voice([(0, 390), (0.5, 520), (1, 500)], [(0, "m"), (0.4, "a"), (1, "o")], 0.2, 0.35, 22)
    second = voice([(0, 500), (0.45, 700), (1, 640)], [(0, "u"), (0.4, "i"), (1, "i")], 0.3, 0.35, 23)
    return add(first, (0.19, second))


def wumple_sad():
    return voice(
        [(0, 430), (0.25, 450), (1, 270)], [(0, "m"), (0.3, "u"), (0.7, "o"), (1, "m")], 0.75, 0.45, 24
    )


def wumple_hello():
    first = voice([(0, 420), (1, 470)], [(0, "m"), (0.5, "o"), (1, "o")], 0.17, 0.4, 25)
    second = voice([(0, 560), (0.3, 580), (1, 420)], [(0, "o"), (0.5, "a"), (1, "u")], 0.36, 0.4, 26)
    return add(first, (0.18, second))


def build():
    knocks = [(0, 1), (0.19, 0.8), (0.38, 1), (0.66, 0.9), (0.85, 1)]
    return add(
        *(
            (at, hard * add(block(300 + 35 * i, 0.12), 0.6 * thump(120, 0.1)))
            for i, (at, hard) in enumerate(knocks)
        )
    )


EFFECTS = {
    "ButtonPress": (-4, button_press),
    "ButtonRelease": (-6, button_release),
    "PopupOpen": (-4, popup_open),
    "PopupClose": (-5, popup_close),
    "Toggle": (-5, toggle),
    "Tab": (-7, tab),
    "Error": (-2, error),
    "Coin": (-3, coin),
    "Berry": (-3, berry),
    "Heart": (-1, heart),
    "Star1": (-1, lambda: star(1)),
    "Star2": (-0.5, lambda: star(2)),
    "Star3": (0, lambda: star(3)),
    "CounterTick": (-9, counter_tick),
    "Reward": (0, reward),
    "ChestOpen": (0, chest_open),
    "BubbleShoot": (-3, bubble_shoot),
    "WallBounce": (-6, wall_bounce),
    "Land": (-6, land),
    "Swap": (-5, swap),
    **{f"Pop{i + 1}": (-3, lambda i=i: pop(i)) for i in range(len(POP_NOTES))},
    "Drop": (-3, fall),
    "Miss": (-4, miss),
    "LowShots": (-2, low_shots),
    "FireworkStart": (-3, firework_start),
    "FireworkBurst": (0, firework_burst),
    "Win": (1, win),
    "Lose": (0, lose),
    "Morph": (-3, morph),
    "Transform": (-2, transform),
    "Swoosh": (-5, swoosh),
    "Rustle": (-5, rustle),
    "Chirp": (-7, chirp),
    "IceCrack": (-3, ice_crack),
    "SpikeOut": (-4, lambda: spike(True)),
    "SpikeIn": (-5, lambda: spike(False)),
    "Fireball": (-1, fireball),
    "MeterFill": (-5, meter_fill),
    "MeterFull": (-2, meter_full),
    "LevelStart": (-1, level_start),
    "TextTick": (-11, text_tick),
    "WumpleHappy": (-3, wumple_happy),
    "WumpleSad": (-3, wumple_sad),
    "WumpleHello": (-3, wumple_hello),
    "Build": (-3, build),
}
